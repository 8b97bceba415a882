import { boolean, oneOf } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** One ball for each entry, or one for each mood. The latter is larger the more entries have the mood. */
const ballDisplayModes = ['oneToOne', 'grouped'] as const

export type BallDisplayMode = (typeof ballDisplayModes)[number]

/** The mood balls in the side drawer. */
export const BallConfig = record('BallConfig', {
  showBall: boolean().default(true),
  displayMode: oneOf(ballDisplayModes).default('oneToOne'),
})

export type BallConfig = ReturnType<typeof BallConfig.of>
