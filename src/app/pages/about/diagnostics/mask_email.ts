import { clamp } from '#common/numbers/clamp.ts'

/** Hides most of an email address behind asterisks. The owner of the address still recognises it. */
export function maskEmail(email: string): string {
  const at = email.indexOf('@')
  if (at < 1) return '*'.repeat(6)
  const kept = at > 2 ? 2 : 1
  return email.slice(0, kept) + '*'.repeat(clamp(at - kept, 1, 6)) + email.slice(at)
}
