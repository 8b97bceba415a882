/** "---" is a line and "-" a dashed one; all others are repeated along the whole width. */
export const builtInDividers: readonly string[] =
  '--- - ❤️ 💗 💕 ⭐ ✨ ✿ ♾️ ∞ ♡ ⌂ ❀ ☆ ✧ ∇ ଘ ଓ ⊝ ✪ ⁂ ๑ ★ ౪ ω'.split(' ')
