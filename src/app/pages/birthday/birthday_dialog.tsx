/*
 * Shows a burst of confetti around a cake and closes its own layer when a timer runs out. Until
 * then a pop guard answers every attempt to leave with false.
 */
import { useEffect } from 'react'
import { useLayer, usePopGuard } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import styles from './birthday_dialog.module.css'

const duration = 4000

/**
 * Each piece derives its look from its index alone, so another render gives the same picture.
 * Piece 3 gets an angle of 412.5 degrees, a distance of 29cqmin, a delay of 210 ms and size 14.
 */
const confetti = Array.from({ length: 26 }, (_, index) => index)
const colours = ['var(--primary)', '#ffc24b', '#7fcfa0', '#f28ba8', '#8fb8f0']

const preventClose = () => false

/** Birthday animation with cake and confetti. It closes by itself. */
export function BirthdayDialog() {
  const { layer } = useLayer()
  usePopGuard(preventClose)
  useEffect(() => {
    const end = setTimeout(() => layers.close(layer), duration)
    // Without this, the timer would still try to close the layer after the dialog is gone.
    return () => clearTimeout(end)
  }, [layer])
  return (
    <div className={styles.party}>
      {confetti.map((piece) => (
        <span
          key={piece}
          className={styles.piece}
          style={{
            // The golden angle, so that no two pieces of confetti fly in the same direction.
            '--angle': `${piece * 137.5}deg`,
            '--far': `${28 + ((piece * 7) % 20)}cqmin`,
            '--delay': `${(piece % 5) * 70}ms`,
          }}
        >
          <CalvorinView size={14 + (piece % 3) * 5} color={colours[piece % colours.length]} />
        </span>
      ))}
      <span className={styles.cake}>🎂</span>
    </div>
  )
}
