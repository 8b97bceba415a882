import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { type Permission, PermissionService } from './permission_service.ts'

export type MediaPermission = 'photo' | 'video' | 'audio' | 'storage'

/** Asks for what a feature needs, always in the same way: first the reason, then the question. */
export const PermissionHelper = {
  /** True when the permission is held at the end. A refusal is an answer, never an error. */
  async checkPermission(permission: Permission, explanation: string): Promise<boolean> {
    if (await PermissionService.isHeld(permission)) return true
    await NavigationHelper.showGotWarn({ content: explanation, confirm: S.gotIt })
    if (await PermissionService.request(permission)) return true
    void PermissionHelper.goSettingPermission(explanation)
    return false
  },

  /** No page can open the browser's settings, so the way there is told instead. */
  async goSettingPermission(explanation: string): Promise<void> {
    const goes = await NavigationHelper.showWarn({ content: explanation, confirm: S.goToSettings })
    if (goes) await NavigationHelper.showGotWarn({ content: S.permissionInBrowser, confirm: S.gotIt })
  },

  checkLocationPermission: () =>
    PermissionHelper.checkPermission('location', S.permissionLocationForAutoLocation),

  checkStoragePermission: () => PermissionHelper.checkPermission('files', S.permissionStorageForPicker),

  checkMediaPermission(kind: MediaPermission): Promise<boolean> {
    const explanations = {
      photo: S.permissionReadPhotoForPicker,
      video: S.permissionReadVideoForPicker,
      audio: S.permissionReadAudioForPicker,
      storage: S.permissionReadStorageForPicker,
    }
    return PermissionHelper.checkPermission('files', explanations[kind])
  },

  checkCameraPermission: () => PermissionHelper.checkPermission('camera', S.permissionCameraForTakingPhoto),

  checkRecordPermission: () => PermissionHelper.checkPermission('microphone', S.permissionRecordForRecorder),

  /** The place where a photo was taken comes with the photo. */
  checkAccessMediaLocationPermission: () =>
    PermissionHelper.checkPermission('files', S.permissionAccessMediaLocationForImage),

  /** Without asking. */
  hasLocationPermission: () => PermissionService.isHeld('location'),
}
