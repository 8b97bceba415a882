import { setCurrentLanguage } from '#common/texts/language.ts'
import { setClockOffset } from '#common/time/clock.ts'

// The file before this one in the same process may have had another time, and another language.
setClockOffset(0)
setCurrentLanguage('zh')
