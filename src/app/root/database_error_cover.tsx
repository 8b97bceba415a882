import { useEffect, useState } from 'react'
import { connectionState } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { useLanguage } from '#app/layers/language.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { S } from '#common/texts/s.ts'
import type { UnopenedDiary } from '#core/api.ts'
import styles from './connection_notice.module.css'

/** Asks the core after each connection whether it can open the database. Returns the reason if it can't, otherwise null. */
export function useDatabaseError(): UnopenedDiary | null {
  const isOpen = useSignal(connectionState) === 'open'
  const [unopened, setUnopened] = useState<UnopenedDiary | null>(null)
  useEffect(() => {
    if (isOpen) core.session.openDiary().then(setUnopened, () => {})
  }, [isOpen])
  return unopened
}

/** Covers the page and says why the database can't be opened. Otherwise the page would look like an empty diary. */
export function DatabaseErrorCover({ reason, file }: UnopenedDiary) {
  useLanguage()
  return (
    <div className={styles.cover} role="alert">
      <CalvorinView size={48} />
      <h1 className={styles.title}>{S.diaryNotOpened(S[reason])}</h1>
      <p className={styles.explanation}>{S.diaryNotOpenedDesc}</p>
      <p className={styles.file}>{file}</p>
      <div className={styles.button}>
        <AppButton text={S.retryAction} onTap={() => location.reload()} />
      </div>
    </div>
  )
}
