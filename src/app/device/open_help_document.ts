import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { publisherDetails } from '#common/texts/publisher_details.ts'
import { S } from '#common/texts/s.ts'
import { openInBrowser } from './external_link.ts'

/** Documents about the app and its use. */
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

/** Whether the app itself contains a document with this name. */
export const isHelpDocument = (name: string): name is DocumentName => Object.hasOwn(documents, name)

/** Opens the document on the web if it has an address there, otherwise the app's own text. */
export function openHelpDocument(name: DocumentName): void {
  const address = publisherDetails[name]
  const { title, text } = documents[name]()
  if (address !== '') openInBrowser(address)
  else void NavigationHelper.goDocument(title, text)
}
