/** Key of the setting that says whether the user has finished or skipped the introduction. */
export const onboardingSeenKey = 'vomo_diary_onboarding_seen_v1'
