import { type PointerEvent, useRef } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { avatarDragGameProvider } from '#app/state/drawer/avatar_drag_game.ts'
import { AppUserAvatar } from '#app/widgets/pictures/app_user_avatar.tsx'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { useTaps } from '#app/widgets/use_taps.ts'
import { S } from '#common/texts/s.ts'
import styles from './user_info.module.css'

/** Distance in points that a finger must move before a touch counts as dragging the avatar. */
const dragThreshold = 6
/** Animation of the avatar after the user has dropped it: it moves a little beyond its usual place and comes back. */
const spring = { duration: 300, easing: 'cubic-bezier(0.34, 1.5, 0.64, 1)' }

/** Closes the drawer, then opens the page with the user's profile. */
function openUser(): void {
  NavigationHelper.pop()
  void NavigationHelper.goUser()
}

/**
 * The user's avatar, name and motto. The avatar can be dragged: each drop shows another mood, and several drops in a row start
 * a game with balls. A long press on the name opens the log of the latest sync.
 */
export function UserInfo() {
  const { nickname, sign } = useWatch(diaryUserStateProvider)
  const { mood, isOn } = useWatch(avatarDragGameProvider)
  const game = useNotifier(avatarDragGameProvider)
  const start = useRef<{ readonly x: number; readonly y: number }>(undefined)
  const isDragged = useRef(false)
  const nameTaps = useTaps({ onTap: openUser, onLongPress: () => NavigationHelper.goJobLog('sync') })

  const startDrag = ({ currentTarget, pointerId, clientX: x, clientY: y }: PointerEvent) => {
    currentTarget.setPointerCapture(pointerId)
    start.current = { x, y }
    isDragged.current = false
  }
  const drag = ({ currentTarget, clientX, clientY }: PointerEvent<HTMLElement>) => {
    if (!start.current) return
    const [x, y] = [clientX - start.current.x, clientY - start.current.y]
    const { style } = currentTarget
    if (style.translate === '' && Math.hypot(x, y) < dragThreshold) return
    if (style.translate === '') haptics.selectionClick()
    isDragged.current = true
    style.translate = `${x}px ${y}px`
  }
  const endDrag = ({ currentTarget }: PointerEvent<HTMLElement>) => {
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
          // A click without a pointer (`detail` is 0) comes from the keyboard, so the avatar wasn't dragged.
          onClick={({ detail }) => (detail > 0 && isDragged.current) || openUser()}
          onPointerDown={startDrag}
          onPointerMove={drag}
          onPointerUp={endDrag}
          onPointerCancel={endDrag}
        >
          <AppUserAvatar size={80} />
        </button>
      </div>
      <button type="button" className={styles.words} data-away={isOn} inert={isOn} {...nameTaps}>
        <span className={styles.name}>{nickname}</span>
        <span className={styles.sign}>{sign}</span>
      </button>
    </div>
  )
}
