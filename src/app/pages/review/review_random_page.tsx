/*
 * Connects the random review's state to a deck of cards that the user swipes through. The loaded
 * answer holds the entries and a round, and the display type decides whether the deck shows whole
 * entries or the pictures taken from them. The filter button opens a sheet and passes its result
 * to the config's notifier, while the shuffle button asks for other entries with `refresh`. Both
 * end in the watched answer, from which the page draws itself again.
 */
import { FunnelSimpleIcon } from '@phosphor-icons/react/FunnelSimple'
import { ShuffleIcon } from '@phosphor-icons/react/Shuffle'
import { DiaryCardCell } from '#app/cards/diary_card_cell.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { useDiary } from '#app/state/entries/use_diary.ts'
import { randomReviewConfigProvider, randomReviewDiariesProvider } from '#app/state/review/random_review.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { PlaceholderPicture } from '#app/widgets/empty_page_drawings/placeholder_pictures.tsx'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { SwipeDeck } from '#app/widgets/lists/swipe_deck.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { Diary } from '#common/records/entries/diary.ts'
import type { RandomReviewConfigEntity } from '#common/records/review/random_review_config.ts'
import { S } from '#common/texts/s.ts'
import { ReviewFilterConfigView } from './review_filter_config_view.tsx'
import { picturesToReview, ReviewPicture } from './review_picture.tsx'
import styles from './review_random_page.module.css'

/** Page that shows random old entries or pictures as a deck of cards. */
export function ReviewRandomPage() {
  // Lets `filter` read the config at the moment of the tap, so the sheet starts with the current
  // values.
  const container = useContainer()
  const answer = useWatch(randomReviewDiariesProvider)
  // Hides the old cards of the random review while new ones load, because the old ones may not match the new filter.
  const shown: typeof answer = answer.status === 'loading' ? AsyncValue.loading() : answer
  const review = useNotifier(randomReviewDiariesProvider)
  const config = useNotifier(randomReviewConfigProvider)
  // Watches only this one fact about the config, as the rest of it isn't needed for drawing the
  // page.
  const isOfPictures = useWatch(randomReviewConfigProvider, (chosen) => chosen.displayType === 'justImage')
  const filter = async () => {
    const chosen = await NavigationHelper.showBottomDialog<RandomReviewConfigEntity>(
      <ReviewFilterConfigView config={container.read(randomReviewConfigProvider)} />,
      { pageName: '/ReviewFilterConfigView', showDragHandle: true },
    )
    // If the sheet is closed without confirming, there is no result, and the current cards stay.
    if (chosen) config.updateToReSearch(chosen)
  }
  // The round is the key of both decks, so a new round mounts a new deck, and no swipe position is
  // carried over from the old cards. In picture mode the entries may contain no photo at all. The
  // deck then gets an empty list, for which `nothing` is given.
  return (
    <PageScaffold
      scrollsItself
      appBar={
        <VomoAppBar
          title={S.randomMemory}
          actions={
            <>
              <IconButton label={S.filter} onTap={() => void filter()}>
                <FunnelSimpleIcon size={22} />
              </IconButton>
              <IconButton label={S.otherMemories} onTap={() => void review.refresh()}>
                <ShuffleIcon size={22} />
              </IconButton>
            </>
          }
        />
      }
    >
      <QueryView answer={shown} nothing={null} onRetry={() => void review.refresh()}>
        {({ round, diaries }) =>
          isOfPictures ? (
            <SwipeDeck
              key={round}
              className={styles.pictures}
              items={picturesToReview(diaries)}
              nothing={<AllSeen />}
            >
              {(picture) => <ReviewPicture {...picture} />}
            </SwipeDeck>
          ) : (
            <SwipeDeck key={round} className={styles.entries} items={diaries} nothing={<AllSeen />}>
              {(diary) => <ReviewCard diary={diary} />}
            </SwipeDeck>
          )
        }
      </QueryView>
    </PageScaffold>
  )
}

/**
 * This is a component of its own because `useDiary` is a hook and has to be called once for each
 * card. If the hook yields no entry, the card falls back to the one that was loaded with the
 * round.
 */
function ReviewCard({ diary }: { readonly diary: Diary }) {
  // If the user changes an entry of the random review, its card shows the change at once, before the cards are loaded again.
  const now = useDiary(diary) ?? diary
  return <DiaryCardCell diary={now} cardType="randomReview" diariesType="review" showDate isLast />
}

/**
 * Passed to both decks as their `nothing` content, so entries and pictures end with the same
 * picture and text.
 */
function AllSeen() {
  return (
    <div className={styles.nothing}>
      <PlaceholderPicture />
      <p>{S.reviewRandomPlaceholder}</p>
    </div>
  )
}
