import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { buildSettings } from '#common/texts/build_settings.ts'
import { S } from '#common/texts/s.ts'
import { openInBrowser } from './external_link.ts'

/** What the makers tell of the diary. */
const documents = {
  introduction: () => ({ title: S.softwareIntroduce, text: S.introductionDocument }),
  usageGuide: () => ({ title: S.usageGuide, text: S.usageGuideDocument }),
  privacyPolicy: () => ({ title: S.privacy, text: S.privacyPolicyDocument }),
  questions: () => ({ title: S.qA, text: S.questionsDocument }),
  syncHelp: () => ({ title: S.help, text: S.syncHelpDocument }),
  localBackupHelp: () => ({ title: S.help, text: S.syncHelpDocument }),
  importHelp: () => ({ title: S.importGuide, text: S.importHelpDocument }),
}

type DocumentName = keyof typeof documents

/** Whether the diary has a text of its own for it. */
export const isDocument = (name: string): name is DocumentName => Object.hasOwn(documents, name)

/** On the web where they have put it there, and else what the diary itself has to say. */
export function openDocument(name: DocumentName): void {
  const address = buildSettings[name]
  const { title, text } = documents[name]()
  if (address !== '') openInBrowser(address)
  else void NavigationHelper.goDocument(title, text)
}
