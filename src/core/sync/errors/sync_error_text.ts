import { classifyError } from '#common/errors/error_reason.ts'
import { SyncType } from '#common/records/sync/sync_service_titles.ts'
import { S } from '#common/texts/s.ts'
import { HttpError, isServerError } from '#core/sync/http/http_error.ts'
import { SyncError } from './sync_error.ts'

/** Returns one line for the user: why a sync has failed and what to do about it. */
export function syncErrorText(error: unknown, type: SyncType): string {
  const kind = error instanceof SyncError ? error.type : 'unknown'
  if (error instanceof SyncError && error.userMessage) return error.userMessage
  if (kind === 'insufficientStorage') return S.syncPlaceIsFull(SyncType.title(type))
  if (kind === 'timeout') return S.syncPlaceIsBusy(SyncType.title(type))
  const why = causeMessage(error, type)
  if (kind !== 'invalidConfig') return why ?? S.syncFailedPleaseRetryLater
  return why ? S.syncInvalidBecause(invalidConfig(type), why) : invalidConfig(type)
}

/** Whether the error means that a retry is useless until the user has checked the settings of the sync location. */
export function isConfigError(error: unknown): boolean {
  return error instanceof SyncError && error.type === 'invalidConfig'
}

/** Returns a message for the user about the network, server or disk error that has made the sync fail, if there is any. */
function causeMessage(error: unknown, type: SyncType): string | undefined {
  for (let cause = error; cause instanceof Error; cause = cause.cause) {
    if (cause instanceof HttpError) return statusMessage(cause.status, type)
    // `fetch` refuses ports that are reserved for other services.
    if (cause.message === 'bad port') return S.webDavPortIsReserved
    if (/^(Invalid URL|unknown scheme)$/.test(cause.message)) return S.webDavAddressLacksHttp
    const { code } = cause as NodeJS.ErrnoException
    if (code && /CERT|UNABLE_TO_VERIFY/.test(code)) return S.serverCertificateUntrusted
    if (code === 'UND_ERR_CONNECT_TIMEOUT') return S.networkConnTimeoutCheckSettings
  }
  const reason = classifyError(error)
  if (reason === 'errorUnexpected') return undefined
  if (reason === 'errorTooSlow') return S.dataReceiveTimeoutRetry
  if (reason !== 'errorNoNetwork') return S.syncFailedBecause(S[reason])
  return type === 'webDav' ? S.webDavServerConnectionFailed : S.networkConnectionFailedCheck
}

function statusMessage(status: number, type: SyncType): string {
  const [name, hint] = [SyncType.title(type), pathHint(type)]
  if (status === 401 && type === 'webDav') return S.webDavAccountWrongWithPath(hint)
  if (status === 401) return S.syncAuthExpiredWithPath(name, hint)
  if (status === 403) return S.syncPermissionDeniedWithPath(name, hint)
  if (status === 404 && type === 'webDav') return S.webDavAddressWrongWithPath(hint)
  if (status === 404) return S.syncServiceUnavailableWithPath(name, hint)
  // A WebDAV server returns 409 for a new folder whose parent folder doesn't exist.
  if (status === 409 && type === 'webDav') return S.webDavFolderIsMissing
  if (isServerError(status)) return S.syncServerErrorRetry(name)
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
