import { useEffect, useState } from 'react'
import { connectionState, reclaimDiary } from '#app/bridge/connection.ts'
import { useLanguage } from '#app/layers/language.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { CalvorinView } from '#app/widgets/app_logo/calvorin_view.tsx'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { S } from '#common/texts/s.ts'
import styles from './connection_notice.module.css'

/** Delay of the notice in ms. A core that only restarts is usually back by then. */
const noticeDelay = 1500

/**
 * Says that the diary has stopped. The notice has its own row in the layout, so that it never covers what the user is writing.
 */
export function ConnectionLostNotice() {
  useLanguage()
  const isLost = useSignal(connectionState) === 'lost'
  const [isLong, setIsLong] = useState(false)
  useEffect(() => {
    if (!isLost) return
    const timer = setTimeout(() => setIsLong(true), noticeDelay)
    return () => {
      clearTimeout(timer)
      setIsLong(false)
    }
  }, [isLost])
  return <div role="status">{isLost && isLong && <p className={styles.notice}>{S.connectionLost}</p>}</div>
}

/** Shown when another tab has the diary. Nothing can be changed here any more. */
export function OpenInOtherTabCover() {
  useLanguage()
  return (
    <div className={styles.cover}>
      <CalvorinView size={48} />
      <p className={styles.title}>{S.connectionTaken}</p>
      <div className={styles.button}>
        <AppButton text={S.connectionTakeBack} onTap={reclaimDiary} />
      </div>
    </div>
  )
}

/** Shown when this browser has no valid key: it has never opened the start URL, or the diary has a different one now. */
export function NoAccessCover() {
  useLanguage()
  return (
    <div className={styles.cover}>
      <CalvorinView size={48} />
      <h1 className={styles.title}>{S.lockedOutTitle}</h1>
      <p className={styles.explanation}>{S.lockedOutDesc}</p>
    </div>
  )
}
