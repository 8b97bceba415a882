import { useEffect, useState } from 'react'
import { connectionState, reclaimDiary } from '#app/bridge/connection.ts'
import { useLanguage } from '#app/layers/language.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { CalvorinView } from '#app/widgets/signs/calvorin_view.tsx'
import { S } from '#common/texts/s.ts'
import styles from './connection_notice.module.css'

/** A core that only starts again is back before anybody needs to know. */
const patience = 1500

/** Says that the diary has stopped. It takes a line of its own, so that it never lies on what somebody writes. */
export function LostNotice() {
  useLanguage()
  const isLost = useSignal(connectionState) === 'lost'
  const [isLong, setIsLong] = useState(false)
  useEffect(() => {
    if (!isLost) return
    const timer = setTimeout(() => setIsLong(true), patience)
    return () => {
      clearTimeout(timer)
      setIsLong(false)
    }
  }, [isLost])
  return <div role="status">{isLost && isLong && <p className={styles.lost}>{S.connectionLost}</p>}</div>
}

/** Another tab has the diary: here nothing may be changed any more. */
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

/** This browser has never seen the start address, or the diary has another one by now. */
export function NoAccessCover() {
  useLanguage()
  return (
    <div className={styles.cover}>
      <CalvorinView size={48} />
      <h1 className={styles.title}>{S.lockedOutTitle}</h1>
      <p className={styles.way}>{S.lockedOutDesc}</p>
    </div>
  )
}
