/*
 * Checks that an invitation opens the gate once, but the key in its own address repeatedly.
 */
import { expect, test } from 'vitest'
import { Gate } from './gate.ts'

test('an invitation lets one browser in, and the owner’s own address every one', () => {
  const gate = new Gate('secret', 7310)
  const keyOf = (address: string) => new URL(address).searchParams.get('key') ?? ''
  const invitation = keyOf(gate.invite())
  // The calls run from left to right, so the second finds the invitation used.
  expect([gate.opens(invitation), gate.opens(invitation), gate.opens('')]).toEqual([true, false, false])
  expect([gate.opens(keyOf(gate.address)), gate.opens(keyOf(gate.address))]).toEqual([true, true])
})
