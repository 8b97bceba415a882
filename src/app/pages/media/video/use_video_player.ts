/*
 * Connects React state to a `<video>` element that the caller renders with the returned props. The
 * controls act on the element through a ref, and the element's own events then update the state,
 * so the state also follows playback changes that didn't come from these controls. Errors of the
 * element become a text in `failure`.
 */
import { useEffect, useRef, useState } from 'react'
import { mediaUrls as mediaAddress } from '#app/bridge/media_urls.ts'
import { keepScreenOn } from '#app/device/keep_screen_on.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { audioPlayerProvider } from '#app/state/media/play_audio.ts'
import { failureOf, failureTexts } from '#app/widgets/pictures/use_picture_failure.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/**
 * Returns the state and controls of a video, and in `video` the props for its `<video>` element. The video pauses when `isOpen`
 * becomes false.
 */
export function useVideoPlayer(media: DiaryMedia, isOpen: boolean) {
  const container = useContainer()
  const element = useRef<HTMLVideoElement>(null)
  const [isPlaying, setPlaying] = useState(false)
  // True from the start, so the screen stays on before the first playback too. A pause ends that,
  // and the next playback turns it on again.
  const [isAwake, setAwake] = useState(true)
  const [time, setTime] = useState({ position: 0, duration: media.duration })
  const [failure, setFailure] = useState<string>()

  // What `keepScreenOn` returns becomes the effect's cleanup, which React runs when one of the two
  // values changes or the component goes away.
  useEffect(() => (isOpen && isAwake ? keepScreenOn() : undefined), [isOpen, isAwake])
  useEffect(() => {
    if (!isOpen) element.current?.pause()
  }, [isOpen])

  const updateTime = () => {
    // The element's duration is NaN until its metadata is loaded and can be Infinity for a stream.
    // The stored duration replaces both.
    const { currentTime, duration } = element.current as HTMLVideoElement
    setTime({ position: currentTime, duration: Number.isFinite(duration) ? duration : media.duration })
  }
  return {
    isPlaying,
    time,
    failure,
    // `play()` returns a promise that rejects, for example, if a pause interrupts the start. The
    // empty catch keeps that from becoming an unhandled rejection. `isPlaying` changes through the
    // events below.
    toggle: () => void (isPlaying ? element.current?.pause() : element.current?.play().catch(() => {})),
    seek(position: number) {
      if (element.current) element.current.currentTime = position
      // Moves the shown position immediately, without waiting for the element's next time event.
      setTime({ ...time, position })
    },
    setSpeed(speed: number) {
      if (element.current) element.current.playbackRate = speed
    },
    video: {
      ref: element,
      onPlay() {
        setPlaying(true)
        setAwake(true)
        // Pauses the app's audio player, which may still be playing from another page, so that the
        // two don't sound at once.
        container.read(audioPlayerProvider).pause()
      },
      onPause() {
        setPlaying(false)
        setAwake(false)
      },
      onTimeUpdate: updateTime,
      onDurationChange: updateTime,
      async onError() {
        // Read before the `await`, because the element may be gone afterwards and the ref would
        // then be null.
        const error = element.current?.error
        const cause = await failureOf(mediaAddress.url(media.path))
        // Adds the browser's error message only if the video's file exists but is damaged. In other cases that message doesn't
        // help.
        const lines = cause === 'broken' ? [failureTexts[cause](), error?.message] : [failureTexts[cause]()]
        // Drops a missing or empty browser message, which would otherwise leave a blank second
        // line.
        setFailure(lines.filter(Boolean).join('\n'))
      },
    },
  }
}
