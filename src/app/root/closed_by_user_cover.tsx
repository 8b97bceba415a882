import { useLanguage } from '#app/layers/language.ts'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { drawingStroke } from '#app/widgets/empty_page_drawings/placeholder_pictures.tsx'
import { S } from '#common/texts/s.ts'
import styles from './closed_by_user_cover.module.css'

/**
 * Covers the page after the user has closed the diary, since a page can't close its own window. Reloading the page opens the
 * diary again.
 */
export function ClosedByUserCover() {
  useLanguage()
  return (
    <div className={styles.cover}>
      <svg width="150" height="172" viewBox="0 0 150 172" fill="none" aria-hidden>
        <ellipse cx="75" cy="163" rx="62" ry="7" fill="currentColor" opacity=".06" />
        <rect x="13" y="14" width="112" height="142" rx="7" fill="var(--primary-container)" />
        <path {...drawingStroke} fill="var(--primary-container)" d="M96 140v24l5.5-5 5.5 5v-24" />
        <path
          {...drawingStroke}
          fill="var(--surface)"
          d="M131 147H30a8 8 0 0 1-8-8V10a6 6 0 0 1 6-6h98a5 5 0 0 1 5 5v122"
        />
        <path {...drawingStroke} d="M131 131H30a8 8 0 0 0-8 8M126 131v16" />
        <path {...drawingStroke} opacity=".16" d="M34 139h87M37 5v125" />
        <g transform="translate(65 47)">
          <CalvorinView size={38} />
        </g>
      </svg>
      <h1 className={styles.text}>{S.diaryClosed}</h1>
    </div>
  )
}
