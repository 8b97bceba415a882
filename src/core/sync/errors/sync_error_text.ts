import { reasonOf } from '#common/errors/error_reason.ts'
import { SyncType } from '#common/records/sync/sync_type.ts'
import { S } from '#common/texts/s.ts'
import { HttpError } from '#core/sync/http/http_error.ts'
import { SyncError } from './sync_error.ts'

/** Why a sync failed and what to do about it: one line for the person. */
export function syncErrorText(error: unknown, type: SyncType): string {
  const kind = error instanceof SyncError ? error.type : 'unknown'
  if (error instanceof SyncError && error.words) return error.words
  if (kind === 'insufficientStorage') return S.syncPlaceIsFull(SyncType.title(type))
  if (kind === 'timeout') return S.syncPlaceIsBusy(SyncType.title(type))
  const why = causeWords(error, type)
  if (kind !== 'invalidConfig') return why ?? S.syncFailedPleaseRetryLater
  return why ? S.syncInvalidBecause(invalidConfig(type), why) : invalidConfig(type)
}

/** Whether another try makes no sense before the person has looked at the settings of the place. */
export function isConfigError(error: unknown): boolean {
  return error instanceof SyncError && error.type === 'invalidConfig'
}

/** What the net, the server or the disk has said first. */
function causeWords(error: unknown, type: SyncType): string | undefined {
  for (let cause = error; cause instanceof Error; cause = cause.cause) {
    if (cause instanceof HttpError) return statusWords(cause.status, type)
    // Some ports belong to other services, and no program that speaks as browsers do asks there.
    if (cause.message === 'bad port') return S.webDavPortIsBarred
  }
  const reason = reasonOf(error)
  if (reason === 'errorUnexpected') return undefined
  if (reason === 'errorTooSlow') return S.dataReceiveTimeoutRetry
  if (reason !== 'errorNoNetwork') return S.syncFailedBecause(S[reason])
  return type === 'webDav' ? S.webDavServerConnectionFailed : S.networkConnectionFailedCheck
}

function statusWords(status: number, type: SyncType): string {
  const [name, hint] = [SyncType.title(type), pathHint(type)]
  if (status === 401) return S.syncAuthExpiredWithPath(name, hint)
  if (status === 403) return S.syncPermissionDeniedWithPath(name, hint)
  if (status === 404 && type === 'webDav') return S.webDavAddressWrongWithPath(hint)
  if (status === 404) return S.syncServiceUnavailableWithPath(name, hint)
  // Folders are made one by one, and the one above them isn't there.
  if (status === 409 && type === 'webDav') return S.webDavFolderIsMissing
  if (status === 500) return S.syncServerErrorRetry(name)
  return S.syncRequestFailedCodeWithPath(name, status, hint)
}

const pathHint = (type: SyncType): string =>
  ({
    iCloud: S.pathHintICloud,
    webDav: S.pathHintWebDav,
    local: S.pathHintLocal,
    aliYunDriver: S.pathHintAliYun,
    baiduDriver: S.pathHintBaidu,
    localSend: S.pathHintLan,
  })[type]

const invalidConfig = (type: SyncType): string =>
  ({
    iCloud: S.invalidICloudConfig,
    webDav: S.invalidWebDavConfig,
    local: S.invalidSyncConfigGeneric,
    aliYunDriver: S.invalidAliYunConfig,
    baiduDriver: S.invalidBaiduConfig,
    localSend: S.invalidSyncConfigGeneric,
  })[type]
