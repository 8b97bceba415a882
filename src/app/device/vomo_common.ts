import mainActivity from '#app/theme/icon.svg'

/** The icons by the names under which a choice is stored. */
const icons = new Map([['MainActivity', mainActivity]])

export const VomoCommon = {
  /**
   * Gives the browser's tab, and the home screen that the page is put on, this icon; false when there is none of
   * that name. A browser forgets it with the page, so every start gives it again.
   */
  async updateIcon(enableIcon: string): Promise<boolean> {
    const picture = icons.get(enableIcon)
    if (picture === undefined) return false
    const link = document.querySelector<HTMLLinkElement>('link[rel=icon]') ?? document.createElement('link')
    link.rel = 'icon'
    link.href = picture
    document.head.append(link)
    return true
  },
}
