/*
 * Supplies the lines of the log that an import writes, in English and Chinese, along with the
 * titles of the log and its history. The entries follow the course of an import: it starts,
 * unpacks and reads the source, counts what was found, names what is missing or could not be
 * imported, and ends. Many lines are templates whose placeholders take a file name, a count or a
 * reason, so a single line can be built from several entries. The table only holds wording;
 * reading the files and deciding what to leave out happens elsewhere.
 */
import type { TextTable } from '#common/texts/text_table.ts'

/**
 * Each placeholder is numbered by argument, and a choice like {1|row|rows} looks at the argument
 * with its own number. With 1 and 2, `logToImportFromRows` therefore reads "1 diary to import, 2
 * rows left out". The order of arguments has to stay the same in both languages, since callers
 * pass one list for either. Texts such as `cardWithoutId` start in lower case in English because
 * they are worded as reasons that can follow a colon, as in `logImportFailed`, where {0} is the
 * source and {1} the reason. Renaming a key breaks the code that looks it up, whereas rewording a
 * text does not.
 */
export const importLogTexts = {
  importLogTitle: { en: 'Import log', zh: '同步日志' },
  importHistoryTitle: { en: 'Import history', zh: '同步历史' },

  // Other diary apps
  sourceOneDiary: { en: 'One Diary', zh: '一本日记' },
  sourceLvrenDiary: { en: 'Lvren Diary', zh: '旅人日记' },
  sourceCardDiary: { en: 'Card Diary', zh: '卡片日记' },
  sourceKehua: { en: 'Kehua', zh: '可话' },
  sourceXinGuang: { en: 'XinGuang', zh: '心光' },

  // Start, results and end
  logImportStarted: { en: 'Importing from {0}', zh: '开始导入{0}' },
  logImportedDiaries: { en: '{0} {0|diary|diaries} imported', zh: '成功导入 {0} 条日记' },
  logImportedMedia: { en: '{0} media {0|file|files} imported', zh: '成功导入 {0} 个媒体' },
  logImportCompleted: { en: 'Import from {0} completed', zh: '导入{0}完成' },
  logImportFailed: { en: 'Import from {0} failed: {1}', zh: '导入{0}失败: {1}' },
  logImportEnded: { en: 'Import ended', zh: '导入结束' },
  logMoreLines: { en: '{0} more {0|line|lines}, see the log file', zh: '另有 {0} 行，见日志文件' },

  // What was found
  logUnpacking: { en: 'Reading {0}', zh: '开始解压 {0}' },
  logReadingFile: { en: 'Reading {0}', zh: '开始导入 {0}' },
  logReadingDiaries: { en: 'Reading diaries', zh: '解析日记' },
  logReadingList: { en: 'Reading {0}: {1}', zh: '解析{0} {1}' },
  logReadDiaries: { en: '{0} {0|diary|diaries} found', zh: '解析到 {0} 条日记' },
  logReadUpdates: { en: '{0} {0|update|updates} found', zh: '解析到 {0} 条动态' },
  logReadAll: {
    en: 'Found: {0} {0|diary|diaries}, {1} media, {2} {2|tag|tags} on them',
    zh: '解析Reuslt [diaries]{0} [medias]{1} [diaryTagRel]{2}',
  },
  logUpdatesFolder: { en: 'Folder with the updates: {0}', zh: '找到动态目录: {0}' },
  logYear: { en: 'Year: {0}', zh: '处理年份: {0}' },
  logToImport: { en: '{0} {0|diary|diaries} to import', zh: '准备导入 {0} 条日记' },
  logToImportWithMedia: {
    en: '{0} {0|diary|diaries} and {1} media to import',
    zh: '准备导入 {0} 条日记, {1} 个媒体',
  },
  logToImportFromRows: {
    en: '{0} {0|diary|diaries} to import, {1} {1|row|rows} left out',
    zh: '准备导入 {0} 条日记，跳过 {1} 行',
  },

  // Missing files
  logMediaNotFound: { en: 'Media file missing: {0}', zh: '媒体文件不存在: {0}' },
  logPhotoNotFound: { en: 'Photo missing: {0}', zh: '图片文件不存在: {0}' },
  logMediaNotFoundCount: { en: '{0} media {0|file is|files are} missing', zh: '有 {0} 个媒体文件缺失' },
  logPhotosNotFoundCount: { en: '{0} {0|photo is|photos are} missing', zh: '有 {0} 个图片文件缺失' },
  logNotFound: { en: '{0} is missing', zh: '未找到 {0}' },
  logNotFoundSkipped: { en: '{0} is missing and is left out', zh: '未找到 {0}，跳过' },
  logNoSuchFiles: { en: 'The archive has no file of this kind: {0}', zh: '压缩包中没有这种文件: {0}' },

  // What couldn't be imported, and why
  logMediaNotImported: { en: 'Media file not imported: {0}', zh: '媒体文件未能导入: {0}' },
  logMediaInTextNotImported: {
    en: 'Media within the text not imported: {0} {1}',
    zh: '正文中的媒体未能导入: {0} {1}',
  },
  logDiaryNotImported: { en: 'Diary not imported: {0}', zh: '日记未能导入: {0}' },
  logFileNotImported: { en: 'File not imported: {0}', zh: '文件未能导入: {0}' },
  logTagNotImported: { en: 'Tag not imported: {0}', zh: '标签未能导入: {0}' },
  logNumberOfRecord: { en: 'number {0}', zh: '第 {0} 条' },
  logOutsideArchive: { en: 'File lies outside of the archive: {0}', zh: '文件不在压缩包之内: {0}' },
  logNotMarkdown: { en: 'Neither .md nor .txt: {0}', zh: '不是 .md 或 .txt 文件: {0}' },
  logNotOneDiary: { en: 'No data of One Diary: {0}', zh: '不是一本日记的数据: {0}' },
  logQuotationOpen: {
    en: 'A quotation mark is not closed, what follows it is not imported',
    zh: '引号未闭合，其后的内容未能导入',
  },
  logUnreadableTime: { en: 'Time not readable: {0}', zh: '无法解析时间: {0}' },
  logUnreadableTimeInRow: { en: 'Time in row {0} not readable: {1}', zh: '第 {0} 行时间解析失败: {1}' },
  selectCardDiaryZip: {
    en: 'Please select the .zip file of the Card Diary backup',
    zh: '请选择卡片日记备份的 .zip 文件',
  },
  invalidCardDiaryJson: { en: 'this is no JSON file of Card Diary', zh: '无效的卡片日记 JSON 文件' },
  cardWithoutId: { en: 'this card has no id', zh: '卡片日记缺少 id' },
} as const satisfies TextTable
