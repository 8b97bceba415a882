import { boolean, integer, listOf, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Responses of Aliyun Drive, with only those fields that the app reads. The field names are the drive's. */

export const AliAuth = record('AliAuth', {
  access_token: secret().default(''),
  refresh_token: secret().default(''),
  /** Seconds until the access token expires. */
  expires_in: integer().default(0),
})

export type AliAuth = ReturnType<typeof AliAuth.of>

export const DriverUser = record('DriverUser', {
  name: text().default(''),
  avatar: text().default(''),
  /** Id of the account's drive for backups. Empty if the account has none. */
  backup_drive_id: text().default(''),
  resource_drive_id: text().default(''),
})

const DriveFile = record('DriveFile', {
  name: text().default(''),
  /** Either "file" or "folder", for something stored in the drive. */
  type: text().default(''),
  file_id: text().default(''),
  size: integer().default(0),
  /** Time at which the file was created in the drive, in ISO format. */
  created_at: text().default(''),
})

export const DriveFiles = record('DriveFiles', {
  items: listOf(DriveFile).default([]),
  /** Marker with which the next page of a folder's files is requested. Empty on the last page. */
  next_marker: text().default(''),
})

/** Part of a file upload. The first part has the URL to which the whole file is sent. */
const PartInfo = record('PartInfo', { upload_url: text().default('') })

export const CreateFile = record('CreateFile', {
  drive_id: text().default(''),
  file_id: text().default(''),
  upload_id: text().default(''),
  /** Whether the folder in the drive already has a file with this name. */
  exist: boolean().default(false),
  /** Whether the drive already has a file with the same content, so that no upload is needed. */
  rapid_upload: boolean().default(false),
  part_info_list: listOf(PartInfo).default([]),
})

export const CreateDir = record('CreateDir', { file_id: text().default('') })

export const DownloadFile = record('DownloadFile', {
  method: text().default(''),
  url: text().default(''),
  size: integer().default(0),
})
