import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { type Permission, PermissionService } from './permission_service.ts'

type MediaPermission = 'photo' | 'video' | 'audio' | 'storage'

/** Asks for the permissions of a feature, always in the same way: first the reason, then the browser's question. */
export const PermissionHelper = {
  /** Returns whether the permission is granted, and asks the user if it isn't yet. Doesn't throw if the user refuses. */
  async checkPermission(permission: Permission, explanation: string): Promise<boolean> {
    if (await PermissionService.isGranted(permission)) return true
    await NavigationHelper.showGotWarn({ content: explanation, confirm: S.gotIt })
    if (await PermissionService.request(permission)) return true
    void PermissionHelper.goSettingPermission(explanation)
    return false
  },

  /** Explains how to open the browser's settings, because a page can't open them itself. */
  async goSettingPermission(explanation: string): Promise<void> {
    const isConfirmed = await NavigationHelper.showWarn({ content: explanation, confirm: S.goToSettings })
    if (isConfirmed) await NavigationHelper.showGotWarn({ content: S.permissionInBrowser, confirm: S.gotIt })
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

  /**
   * Checks the permission to read where photos were taken. A photo's file contains that place, so access to the file is enough.
   */
  checkAccessMediaLocationPermission: () =>
    PermissionHelper.checkPermission('files', S.permissionAccessMediaLocationForImage),

  /** Returns whether the permission for the device's location was granted before. Doesn't ask the user. */
  hasLocationPermission: () => PermissionService.isGranted('location'),
}
