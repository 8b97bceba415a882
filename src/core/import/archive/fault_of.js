/**
 * Errors lose what they know on their way to another thread.
 * @param {any} error
 */
export const faultOf = ({ message, code, reason }) => ({
  message: String(message),
  code,
  reason: code === 'ERR_BUFFER_TOO_LARGE' ? 'errorFileDamaged' : reason,
})
