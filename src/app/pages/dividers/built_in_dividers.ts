/**
 * Dividers that the app offers. "---" is a solid line and "-" a dashed one. Each other text is repeated over the full width.
 */
export const builtInDividers: readonly string[] =
  '--- - ❤️ 💗 💕 ⭐ ✨ ✿ ♾️ ∞ ♡ ⌂ ❀ ☆ ✧ ∇ ଘ ଓ ⊝ ✪ ⁂ ๑ ★ ౪ ω'.split(' ')
