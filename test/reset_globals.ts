import { setCurrentLanguage } from '#common/texts/language.ts'
import { setClockOffset } from '#common/time/clock.ts'

// An earlier test file in the same process may have changed the clock and the language.
setClockOffset(0)
setCurrentLanguage('zh')
