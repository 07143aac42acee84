import type { Reading } from "./readSignature.ts"

/**
 * Reads a signature with WinVerifyTrust, for systems that do not let PowerShell run. Only native code
 * reaches it and this app has none, so such a system gets its updates by hand.
 */
export const readNatively = async (_updateFile: string): Promise<Reading> => ({
  type: "unreadable",
  reason: "WinVerifyTrust cannot be asked without native code"
})
