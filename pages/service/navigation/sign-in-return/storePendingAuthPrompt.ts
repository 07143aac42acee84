/** Names the prompt that was kept while its writer signed in. */
export const PENDING_AUTH_PROMPT_SEARCH_PARAM = "pending_prompt"
const keyPrefix = "pending-auth-prompt:"

/** Keeps what somebody wrote before signing in. Gives the address that leads back to it. */
export function storePendingAuthPromptForReturnTo(
  storage: Storage,
  text: string,
  returnTo: string,
  origin: string,
  pasted = false
): string {
  const url = new URL(returnTo, origin)
  const id = crypto.randomUUID()
  try {
    removePendingPrompts(storage)
    storage.setItem(`${keyPrefix}${id}`, JSON.stringify({ text, pasted }))
    url.searchParams.set(PENDING_AUTH_PROMPT_SEARCH_PARAM, id)
  } catch {
    // A full storage costs the prompt, not the way back.
  }
  return `${url.pathname}${url.search}${url.hash}`
}

function removePendingPrompts(storage: Storage): void {
  for (const key of Object.keys(storage)) {
    if (key.startsWith(keyPrefix)) storage.removeItem(key)
  }
}
