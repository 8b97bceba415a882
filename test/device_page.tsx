/** The whole diary, and in the window what its pages will call, until they do. */
import '../src/app/main.tsx'
import { DiaryHelper } from '../src/app/device/diary_helper.ts'
import { FileHelper } from '../src/app/device/file_helper.ts'
import { NavigationHelper } from '../src/app/navigation/navigation_helper.tsx'

const photo = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 4 2"><path fill="#27a" d="M0 0h4v2H0"/><circle r="1" fill="#fc3"/></svg>',
)}`

function Entry() {
  return (
    <article
      id="entry"
      style={{ padding: 20, background: 'var(--card)', font: 'var(--w-text) var(--t-entry) var(--font)' }}
    >
      <p>Walked to the lake, and there it was:</p>
      <p>
        今天第一次下霜，湖边<b>安静</b>得很。
      </p>
      <img src={photo} alt="" width="350" />
    </article>
  )
}

export const device = {
  FileHelper,
  DiaryHelper,
  openEntry: () => void NavigationHelper.navPage(<Entry />, { pageName: 'Entry' }),
}

declare global {
  interface Window {
    device: typeof device
  }
}
window.device = device
