/** Places in the app that list entries. */
export type DiariesType = 'home' | 'search' | 'share' | 'detail' | 'other' | 'trash' | 'tag' | 'review'

export const DiariesType = {
  /** Whether cards there show all images of an entry. */
  showAllImage: (type: DiariesType): boolean => type === 'detail' || type === 'share' || type === 'review',
}
