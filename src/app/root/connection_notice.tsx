import { useEffect, useState } from 'react'
import { connectionState, reclaimDiary } from '#app/bridge/connection.ts'
import { useLanguage } from '#app/layers/language.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { S } from '#common/texts/s.ts'
import styles from './connection_notice.module.css'

/** Time in ms without a connection to the core before the user is told. A core that only restarts is usually back by then. */
const noticeDelay = 1500

/**
 * Tells the user that the connection to the core is lost. The notice has its own row in the layout, so that it never covers
 * what the user is writing.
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

/** Covers the page while the diary is open in another tab. The user can take it back with a button. */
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

/** Shown when this browser has no valid access key: it has never opened the diary's start URL, or the diary has a new key. */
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
