/*
 * Holds the wording of the export pages in English and Chinese, from the choice of format, order,
 * period and file splitting to the messages about progress and result. It is plain data without
 * logic: code elsewhere picks an entry by its key and a language, and fills in the numbered
 * placeholders. The same table also supplies words for the names of exported files and the steps
 * for printing the HTML export as a PDF.
 */
import type { TextTable } from '#common/texts/text_table.ts'

/**
 * A placeholder such as {0} stands for the first argument, and {0|file is|files are} picks its
 * wording by that number: 1 gives "1 file is missing", 3 gives "3 files are missing". Chinese
 * needs no such choice, but both languages must number their arguments alike. The reason in
 * `exportFailed` follows a colon, which the lower-case texts of `errorTexts` are worded for. `as
 * const satisfies TextTable` checks the shape yet keeps the exact keys and strings in the type.
 */
export const exportTexts = {
  exportFileType: { en: 'Type of the exported files', zh: '导出文件类型' },
  // Markdown
  exportDifferentFromBackupTip: {
    en: 'Tip: Export is different from backup. Exported content cannot be restored back into Calvorin Diary.',
    zh: 'Tip：导出与备份不同，导出的内容无法通过CalvorinAPP还原',
  },
  diaryOrder: { en: 'Diary order', zh: '日记排序' },
  startDate: { en: 'Start date', zh: '开始日期' },
  endDate: { en: 'End date', zh: '结束日期' },
  exportOptions: { en: 'Export options', zh: '导出选项' },
  exportFormat: { en: 'Export format', zh: '导出格式' },
  selectExportFormat: { en: 'Select export format', zh: '选择导出格式' },
  genericFormat: { en: 'General format', zh: '通用格式' },
  obsidianOptimizedFormat: { en: 'Optimized for Obsidian', zh: '为Obsidian优化' },
  fileSplit: { en: 'Split files', zh: '文件拆分' },
  oneFile: { en: 'One file', zh: '全部合为一个文件' },
  oneYearOneFile: { en: 'One file per year', zh: '每年一个文件' },
  oneMonthOneFile: { en: 'One file per month', zh: '每月一个文件' },
  oneDayOneFile: { en: 'One file per day', zh: '每天一个文件' },
  exportWithFormat: { en: 'Export {0}', zh: '导出 {0}' },
  noDiaryToBeExported: { en: 'No diaries', zh: '没有可导出的日记' },
  waitToExport: { en: 'Wait, exporting...', zh: '正在导出，请耐心等待...' },
  exportSuccess: { en: 'Export success', zh: '导出成功' },
  exportSuccessWithout: {
    en: 'Exported, but {0} {0|file is|files are} missing in the diary',
    zh: '已导出，但有 {0} 个文件在日记中缺失',
  },
  exportFailed: { en: 'Export failed: {0}', zh: '导出失败: {0}' },
  exportStoredInSandboxTip: {
    en: 'Tip: Exported files are stored in the app sandbox and may be cleaned up later. Tap View if you want to save them elsewhere.',
    zh: '导出的文件保存在App内部，之后可能会被清理。想保存到其他位置，请点击“查看”。',
  },
  exportResult: { en: 'Export result', zh: '导出结果' },
  saveAs: { en: 'Save as', zh: '另存为' },

  // Names of exported files
  year: { en: 'Year', zh: '年' },
  month: { en: 'Month', zh: '月' },
  day: { en: 'day', zh: '日' },

  // HTML, which the user can print as PDF
  exportPdfHtmlTitle: { en: 'Export PDF (HTML)', zh: '导出PDF(Html)' },
  exportPdfHtmlGuide: {
    en: 'Tip:\n1. Tap Export PDF (HTML)\n2. Tap Share or Save as, then send it to a PC and unzip it\n3. After unzipping, drag index.html into Chrome or Safari to view the exported HTML content\n4. Right-click the blank area and choose Print to export it as a PDF.\n',
    zh: 'Tip：\n1. 点击导出PDF(Html)\n2. 点击分享或另存为，并发送到 PC 解压\n3. 解压后，将 index.html 文件拖到 Chrome/Safari 浏览器中，即可查看导出的 HTML 内容\n4. 右键空白位置点击打印，即可将内容以 PDF 的形式导出。\n',
  },
  selectYear: { en: 'Select year', zh: '选择年份' },
  startMonth: { en: 'Start month', zh: '开始月份' },
  selectStartMonth: { en: 'Select start month', zh: '选择开始月份' },
  endMonth: { en: 'End month', zh: '结束月份' },
  selectEndMonth: { en: 'Select end month', zh: '选择结束月份' },
} as const satisfies TextTable
