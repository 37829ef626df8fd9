/**
 * What one page of signing in hands to the next. Passwords and codes stay in memory:
 * an address would keep them in the history, and after a reload the player types them again.
 */
export const handOver: {
  registration?: { mail: string; password: string; passwordConfirm: string; sentAt: number }
  reset?: { mail: string; verifyCode: string }
} = {}
