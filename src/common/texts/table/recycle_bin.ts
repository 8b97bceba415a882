import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the recycle bin, which contains deleted entries. */
export const recycleBinTexts = {
  recycleBin: { en: 'Recycle bin', zh: '回收站' },
  experimental: { en: 'Experimental', zh: '实验性' },
  clearRecycleBinHint: { en: 'Confirm to clear the recycle bin?', zh: '确定清空回收站吗？' },
  restore: { en: 'Restore', zh: '还原' },
  deleteForever: { en: 'Delete forever', zh: '永久删除' },
} as const satisfies TextTable
