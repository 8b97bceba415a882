/** The whole app, with functions in `window` that the tests call. */
import '#app/main.tsx'
import { FilePickerHelper } from '#app/device/file_picker_helper.ts'
import { FileHelper } from '#app/device/save_media_files.ts'
import { DiaryHelper } from '#app/device/screenshot/save_or_share_element_as_picture.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { audioStateProvider } from '#app/state/media/audio_player_state.ts'
import { audioPlayerProvider } from '#app/state/media/play_audio.ts'
import { ScrollableScreenshotContainer } from '#app/widgets/shared_picture/scrollable_screenshot_container.tsx'
import { DiaryMedia } from '#common/records/media/diary_media.ts'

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

/** An entry for screenshots, with 25 rows of 100 px each. The eleventh row is private, and the last one is black. */
function LongEntry() {
  return (
    <div style={{ height: 700 }}>
      <ScrollableScreenshotContainer
        ref={(view) => void view?.setAttribute('id', 'long')}
        isCentered
        inset={16}
      >
        {Array.from({ length: 25 }, (_, day) => (
          <p
            key={String(day)}
            data-private={day === 10 || undefined}
            style={{
              height: 100,
              filter: day === 10 ? 'blur(5px)' : '',
              background: day === 24 ? '#000' : '',
            }}
          >
            Day {day + 1}. She told me where the key lies.
          </p>
        ))}
      </ScrollableScreenshotContainer>
    </div>
  )
}

const player = () => AppGlobalRef.ref.read(audioPlayerProvider)
const soundOf = (path: string) => DiaryMedia.of({ name: '', path, mediaType: 'audio' })

export const exposedDeviceFunctions = {
  FileHelper,
  FilePickerHelper,
  DiaryHelper,
  audio: {
    state: () => AppGlobalRef.ref.read(audioStateProvider),
    load: (path: string) => player().init(soundOf(path)),
    /** Plays a sound to its end and returns the states that the audio player had meanwhile. */
    play: (path: string) =>
      new Promise<string[]>((resolve) => {
        const states: string[] = []
        const stop = AppGlobalRef.ref.listen(
          audioStateProvider,
          ({ state }) => {
            states.push(state)
            if (state !== 'completed') return
            stop()
            resolve(states)
          },
          { select: ({ state }) => state },
        )
        void player().resume(soundOf(path))
      }),
  },
  openLongEntry: () => void NavigationHelper.navPage(<LongEntry />, { pageName: 'LongEntry' }),
  openEntry: () => void NavigationHelper.navPage(<Entry />, { pageName: 'Entry' }),
}

declare global {
  interface Window {
    device: typeof exposedDeviceFunctions
  }
}
window.device = exposedDeviceFunctions
