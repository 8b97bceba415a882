/** Kinds of pages that show entries as cards, such as the home page, the search and the recycle bin. */
export type DiariesType = 'home' | 'search' | 'share' | 'detail' | 'other' | 'trash' | 'tag' | 'review'

export const DiariesType = {
  /** Whether an entry's card shows all of its images on this kind of page. */
  showAllImage: (type: DiariesType): boolean => type === 'detail' || type === 'share' || type === 'review',
}
