import { S } from '#common/texts/s.ts'

/**
 * Returns the web app manifest. With it, a device can install the diary as an app, with an icon, a shortcut for a new entry,
 * and an entry in the share sheet.
 */
export function webManifest(picture: string, sharingKey: string | null): string {
  const icon = { src: picture, sizes: '512x512', type: 'image/png' }
  return JSON.stringify({
    id: '/',
    name: S.appName,
    short_name: S.appName,
    start_url: '/',
    display: 'standalone',
    background_color: '#f6f6f6',
    theme_color: '#f6f6f6',
    icons: [icon],
    shortcuts: [{ name: S.addDiaryQuickAction, url: '/?action=action_add_diary', icons: [icon] }],
    share_target: sharingKey && {
      action: `/share?sharing=${sharingKey}`,
      method: 'POST',
      enctype: 'multipart/form-data',
      params: {
        title: 'title',
        text: 'text',
        url: 'url',
        files: [
          { name: 'files', accept: ['image/*', 'video/*', 'audio/*', 'font/*', 'text/*', 'application/*'] },
        ],
      },
    },
  })
}
