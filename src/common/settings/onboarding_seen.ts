/** The key of the setting that says whether the person has been through the first steps, or has left them out. */
export const onboardingSeenKey = 'vomo_diary_onboarding_seen_v1'
