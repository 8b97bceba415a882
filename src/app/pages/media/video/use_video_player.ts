import { useEffect, useRef, useState } from 'react'
import { media as mediaAddress } from '#app/bridge/media.ts'
import { keepAwake } from '#app/device/keep_awake.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { audioPlayerProvider } from '#app/state/media/audio_player_helper.ts'
import { failureOf, failureTexts } from '#app/widgets/pictures/use_picture_failure.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** How a film plays, for the buttons around it, and what its `<video>` needs for that. A film that isn't open is silent. */
export function useVideoPlayer(media: DiaryMedia, isOpen: boolean) {
  const container = useContainer()
  const film = useRef<HTMLVideoElement>(null)
  const [isPlaying, setPlaying] = useState(false)
  const [isAwake, setAwake] = useState(true)
  const [time, setTime] = useState({ position: 0, duration: media.duration })
  const [failure, setFailure] = useState<string>()

  useEffect(() => (isOpen && isAwake ? keepAwake() : undefined), [isOpen, isAwake])
  useEffect(() => {
    if (!isOpen) film.current?.pause()
  }, [isOpen])

  const follow = () => {
    const { currentTime, duration } = film.current as HTMLVideoElement
    setTime({ position: currentTime, duration: Number.isFinite(duration) ? duration : media.duration })
  }
  return {
    isPlaying,
    time,
    failure,
    toggle: () => void (isPlaying ? film.current?.pause() : film.current?.play().catch(() => {})),
    seek(position: number) {
      if (film.current) film.current.currentTime = position
      setTime({ ...time, position })
    },
    setSpeed(speed: number) {
      if (film.current) film.current.playbackRate = speed
    },
    video: {
      ref: film,
      onPlay() {
        setPlaying(true)
        setAwake(true)
        container.read(audioPlayerProvider).pause()
      },
      onPause() {
        setPlaying(false)
        setAwake(false)
      },
      onTimeUpdate: follow,
      onDurationChange: follow,
      async onError() {
        const error = film.current?.error
        const why = await failureOf(mediaAddress.url(media.path))
        // What the browser says helps only with a file that is there.
        const words = why === 'broken' ? [failureTexts[why](), error?.message] : [failureTexts[why]()]
        setFailure(words.filter(Boolean).join('\n'))
      },
    },
  }
}
