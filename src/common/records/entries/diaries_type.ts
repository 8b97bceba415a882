/** Where entries are listed. */
export type DiariesType = 'home' | 'search' | 'share' | 'detail' | 'other' | 'trash' | 'tag' | 'review'

export const DiariesType = {
  /** Whether a card there shows every picture of its entry. */
  showAllImage: (type: DiariesType): boolean => type === 'detail' || type === 'share' || type === 'review',
}
