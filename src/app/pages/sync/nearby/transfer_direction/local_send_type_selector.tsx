/*
 * Lets the user pick the direction of a transfer and hands the choice back as the result of the
 * dialog. Each option closes the dialog with its own type, while the close button in the header
 * closes it with no type. No transfer is started here: the code that opened the dialog waits for
 * the result and acts on it.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { ArrowsLeftRightIcon } from '@phosphor-icons/react/ArrowsLeftRight'
import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { DownloadSimpleIcon } from '@phosphor-icons/react/DownloadSimple'
import { InfoIcon } from '@phosphor-icons/react/Info'
import { UploadSimpleIcon } from '@phosphor-icons/react/UploadSimple'
import { XIcon } from '@phosphor-icons/react/X'
import { ignoresDoubleTap } from '#app/layers/double_taps.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import type { LocalNetworkSyncType } from '#common/records/nearby/local_network_status.ts'
import { S } from '#common/texts/s.ts'
import styles from './local_send_type_selector.module.css'

/** Asks whether to receive data from the other device, send data to it, or both. */
export function LocalSendTypeSelectorPage() {
  // The heading takes its id from the layer instead of choosing one, so both refer to the same
  // title.
  const { titleId } = useLayer()
  return (
    <div className={styles.card}>
      <header className={styles.header}>
        <ArrowsLeftRightIcon size={20} />
        <h2 id={titleId}>{S.selectSyncMethodTitle}</h2>
        <IconButton label={S.close} onTap={() => NavigationHelper.pop()}>
          <XIcon size={18} />
        </IconButton>
      </header>
      <p className={styles.question}>{S.selectSyncMethodWithPairedHint}</p>
      <Option
        type="pull"
        icon={<DownloadSimpleIcon size={22} />}
        title={S.pullDataTitle}
        subtitle={S.pullDataSubtitle}
      />
      <Option
        type="push"
        icon={<UploadSimpleIcon size={22} />}
        title={S.pushDataTitle}
        subtitle={S.pushDataSubtitle}
      />
      <Option
        type="pullAndPush"
        icon={<ArrowsClockwiseIcon size={22} />}
        title={S.twoWaySyncTitle}
        subtitle={S.twoWaySyncSubtitle}
      />
      <p className={styles.hint}>
        <InfoIcon size={18} />
        {S.recommendTwoWaySyncHint}
      </p>
    </div>
  )
}

/**
 * `React.ReactNode` works without an import, because React's type package also declares a global
 * namespace that modules may use for types.
 */
interface OptionProps {
  readonly type: LocalNetworkSyncType
  readonly icon: React.ReactNode
  readonly title: string
  readonly subtitle: string
}

/**
 * The value given to `pop` becomes the dialog's result, so `type` must be a value that the core
 * accepts for a transfer. React writes `data-recommended` as "true" or "false" on every option, so
 * a style has to match the value and not just the attribute. `onClick` comes after the spread, so
 * it would win over a handler of the same name in there.
 */
function Option({ type, icon, title, subtitle }: OptionProps) {
  return (
    <button
      type="button"
      className={styles.option}
      data-recommended={type === 'pullAndPush'}
      {...ignoresDoubleTap}
      onClick={() => NavigationHelper.pop(type)}
    >
      <span className={styles.icon}>{icon}</span>
      <span className={styles.words}>
        <span>{title}</span>
        <span className={styles.subtitle}>{subtitle}</span>
      </span>
      <CaretRightIcon className={styles.arrow} size={16} weight="bold" />
    </button>
  )
}
