import type { TextTable } from '#common/texts/text_table.ts'

/** Texts for importing entries from other apps and files. */
export const importTexts = {
  importFromCardDiary: { en: 'Import from Card Diary', zh: '从卡片日记导入' },
  importFromCardDiaryDesc: {
    en: 'Choose the .zip file of a Card Diary backup',
    zh: '选择卡片日记备份的 .zip 文件',
  },
  importFolder: { en: 'Import', zh: '导入' },
  importGuide: { en: 'Import guide', zh: '导入说明' },
  importMustReadTip: {
    en: 'Tip: Read and understand the detailed notes before using this feature',
    zh: '使用前，请先阅读并理解详细说明',
  },

  // Other diary apps
  importFromDayOneZip: { en: 'Import from Day One zip', zh: '从Day One导入' },
  importFromOneDiary: { en: 'Import from One Diary', zh: '从一本日记导入' },
  importFromOneDiaryDesc: {
    en: 'Zip all files synced by One Diary through WebDAV',
    zh: '将一本日记通过WebDAV同步的所有文件压缩为 .zip 文件',
  },
  importFromNian: { en: 'Import from nian files', zh: '从nian导入' },
  importFromNianDesc: {
    en: 'Put the exported .md files and images from nian into one folder and zip it',
    zh: '将nian导出的 .md 文件和图片放入同一文件夹，再压缩为 .zip 文件',
  },
  importFromLvrenDiary: { en: 'Import from Lvren Diary', zh: '从旅人日记导入' },
  importFromLvrenDiaryDesc: {
    en: 'Select the .json file exported by Lvren Diary',
    zh: '选择旅人日记导出的 .json 文件',
  },
  importFromKehua: { en: 'Import from Kehua', zh: '从可话导入' },
  importFromKehuaDesc: { en: 'Select the .zip file exported by Kehua', zh: '选择可话导出的 .zip 文件' },
  importFromXinGuang: { en: 'Import from XinGuang', zh: '从心光导入' },
  importFromXinGuangDesc: { en: 'Select the .csv file exported by XinGuang', zh: '选择心光导出的 .csv 文件' },

  // Markdown and text files
  importMarkdownTxtSection: {
    en: 'Import Markdown or TXT files, one diary per file',
    zh: '导入Markdown或TXT文件，每个文件一篇日记',
  },
  importSingleMarkdownTxt: { en: 'Import a single .md or .txt file', zh: '导入单个 .md 或 .txt 文件' },
  importMarkdownZip: { en: 'Import from a .zip archive', zh: '从 .zip 压缩包导入' },
  importMarkdownZipDesc: {
    en: 'Put .md or .txt files into the same folder and zip it',
    zh: '将 .md 或 .txt 文件放入同一文件夹，再压缩为 .zip 文件',
  },

  // Progress and results
  importing: { en: 'Importing...', zh: '导入中...' },
  importCompleted: { en: 'Import completed', zh: '导入完成' },
  importCompletedDiaries: { en: 'Import completed: {0} {0|diary|diaries}', zh: '导入完成: {0} 条日记' },
  importCompletedEntries: { en: 'Import completed: {0} {0|update|updates}', zh: '导入完成: {0} 条动态' },
  importCompletedWithout: {
    en: 'Import completed: {0} {0|diary|diaries}. {1} {1|entry or file is|entries or files are} missing, the log says why',
    zh: '导入完成: {0} 条日记，另有 {1} 项未能导入，原因见日志',
  },
  importStopped: { en: 'Import stopped: {0} {0|diary|diaries}', zh: '导入已停止: {0} 条日记' },
  importFailed: { en: 'Import failed: {0}', zh: '导入失败: {0}' },
  selectCsvFile: { en: 'Please select a .csv file', zh: '请选择 .csv 文件' },
  invalidXinGuangCsvFile: {
    en: 'CSV format mismatch. Please select the CSV file exported by XinGuang',
    zh: 'CSV格式不匹配，请选择心光导出的 .csv 文件',
  },
  selectJsonFile: { en: 'Please select a .json file', zh: '请选择 .json 文件' },
  invalidLvrenDiaryJsonFile: {
    en: 'Invalid file format. Please select the JSON file exported by Lvren Diary',
    zh: '文件格式不正确，请选择旅人日记导出的 .json 文件',
  },
  myDynamicsDirectoryNotFound: {
    en: 'Could not find the "My Updates" directory',
    zh: '未找到 "我的动态" 目录',
  },
} as const satisfies TextTable
