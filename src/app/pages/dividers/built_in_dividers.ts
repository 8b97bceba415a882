/** "---" is a solid line and "-" a dashed one. All others are repeated over the full width. */
export const builtInDividers: readonly string[] =
  '--- - ❤️ 💗 💕 ⭐ ✨ ✿ ♾️ ∞ ♡ ⌂ ❀ ☆ ✧ ∇ ଘ ଓ ⊝ ✪ ⁂ ๑ ★ ౪ ω'.split(' ')
