import { boolean, oneOf } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/**
 * Ways of showing moods as balls: one ball for each entry, or one for each mood. The ball of a mood is larger the more entries
 * have this mood.
 */
const ballDisplayModes = ['oneToOne', 'grouped'] as const

export type BallDisplayMode = (typeof ballDisplayModes)[number]

/** Settings for the mood balls in the side drawer. */
export const BallConfig = record('BallConfig', {
  showBall: boolean().default(true),
  displayMode: oneOf(ballDisplayModes).default('oneToOne'),
})

export type BallConfig = ReturnType<typeof BallConfig.of>
