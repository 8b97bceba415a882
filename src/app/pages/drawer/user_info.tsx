import { type PointerEvent, useRef } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { drawerGameProvider } from '#app/state/drawer/drawer_game.ts'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { AppUserAvatar } from '#app/widgets/signs/app_user_avatar.tsx'
import { S } from '#common/texts/s.ts'
import styles from './user_info.module.css'

/** So far the avatar moves before it counts as dragged. */
const slop = 6
/** Goes a little beyond its place and comes back. */
const spring = { duration: 300, easing: 'cubic-bezier(0.34, 1.5, 0.64, 1)' }

/** The drawer gives way to the page. */
function openUser(): void {
  NavigationHelper.pop()
  void NavigationHelper.goUser()
}

/** Whose diary it is. */
export function UserInfo() {
  const { nickname, sign } = useWatch(diaryUserStateProvider)
  const { mood, isOn } = useWatch(drawerGameProvider)
  const game = useNotifier(drawerGameProvider)
  const start = useRef<{ readonly x: number; readonly y: number }>(undefined)
  const isDragged = useRef(false)

  const hold = ({ currentTarget, pointerId, clientX: x, clientY: y }: PointerEvent) => {
    currentTarget.setPointerCapture(pointerId)
    start.current = { x, y }
    isDragged.current = false
  }
  const move = ({ currentTarget, clientX, clientY }: PointerEvent<HTMLElement>) => {
    if (!start.current) return
    const [x, y] = [clientX - start.current.x, clientY - start.current.y]
    const { style } = currentTarget
    if (style.translate === '' && Math.hypot(x, y) < slop) return
    if (style.translate === '') haptics.selectionClick()
    isDragged.current = true
    style.translate = `${x}px ${y}px`
  }
  const release = ({ currentTarget }: PointerEvent<HTMLElement>) => {
    start.current = undefined
    const { translate } = currentTarget.style
    if (translate === '') return
    currentTarget.style.translate = ''
    const { left, top } = currentTarget.getBoundingClientRect()
    currentTarget.animate([{ translate }, { translate: '0 0' }], spring)
    haptics.selectionClick()
    game.drop([currentTarget.offsetWidth / 2 + left, currentTarget.offsetHeight / 2 + top])
  }
  return (
    <div className={styles.user}>
      <div className={styles.toy}>
        <DiaryImage path={mood} width={56} height={56} fit="contain" radius={0} />
        <button
          type="button"
          className={styles.avatar}
          aria-label={S.user}
          // A key has dragged nothing.
          onClick={({ detail }) => (detail > 0 && isDragged.current) || openUser()}
          onPointerDown={hold}
          onPointerMove={move}
          onPointerUp={release}
          onPointerCancel={release}
        >
          <AppUserAvatar size={80} />
        </button>
      </div>
      <button type="button" className={styles.words} data-away={isOn} inert={isOn} onClick={openUser}>
        <span className={styles.name}>{nickname}</span>
        <span className={styles.sign}>{sign}</span>
      </button>
    </div>
  )
}
