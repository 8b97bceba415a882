import { showChoicePopover } from '#app/widgets/dialogs/choice_popover.tsx'

const speeds = [0.5, 0.75, 1, 1.25, 1.5, 2]

export const playbackSpeedText = (speed: number) => `${speed}×`

/** Asks for the playback speed in a popover beside `button`. */
export function choosePlaybackSpeed(button: HTMLElement): Promise<number | null> {
  const choices = speeds.map((speed) => ({ text: playbackSpeedText(speed), value: speed }))
  return showChoicePopover(button, '/playbackSpeed', choices)
}
