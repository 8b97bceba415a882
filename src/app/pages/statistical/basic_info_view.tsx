/*
 * Lays out eight counts from one record in two rows of four and decides which can be tapped. The
 * word count and the picture count get a handler; the other six get none, so they are drawn as
 * plain text. Nothing is stored here: the figures change when the caller passes another record.
 */
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { compareWithFamousBooks } from '#common/records/statistics/compare_with_famous_books.ts'
import type { StatisticalBasic } from '#common/records/statistics/statistical_basic.ts'
import { S } from '#common/texts/s.ts'
import styles from './statistical.module.css'

/**
 * Shows the numbers of days, entries, words, pictures and more. A tap on the word count compares it with the length of books.
 */
export function BasicInfoView({ basic }: { readonly basic: StatisticalBasic }) {
  const compare = () => {
    const books = compareWithFamousBooks(basic.wordCount)
    if (books === '') ToastHelper.showToast(S.writeMoreToSeeLater)
    else void NavigationHelper.showGotWarn({ content: S.wordCountApproxContent(books) })
  }
  return (
    <section className={`${styles.card} ${styles.figures}`}>
      <div>
        <Figure count={basic.dayCount} label={S.dayUnit} />
        <Figure count={basic.diaryCount} label={S.diaryCount} />
        <Figure count={basic.wordCount} label={S.wordCounts} onTap={compare} />
        <Figure count={basic.imageCount} label={S.imageCount} onTap={NavigationHelper.goAlbumPage} />
      </div>
      <div>
        <Figure count={basic.commentCount} label={S.comments} />
        <Figure count={basic.moodCount} label={S.moodCount} />
        <Figure count={basic.locationCount} label={S.locationCount} />
        <Figure count={basic.starredCount} label={S.rating} />
      </div>
    </section>
  )
}

interface FigureProps {
  readonly count: number
  readonly label: string
  readonly onTap?: () => unknown
}

function Figure({ count, label, onTap }: FigureProps) {
  // Built once for both forms below. The attribute data-nothing is true exactly at a count of 0,
  // which lets the style sheet tell a zero from other numbers.
  const content = (
    <>
      <b data-nothing={count === 0}>{count}</b>
      {label}
    </>
  )
  // Without a handler there is no button, so keyboard focus skips the figure.
  if (!onTap) return <span>{content}</span>
  return (
    <button type="button" onClick={() => void onTap()}>
      {content}
    </button>
  )
}
