import { toast } from "../../../base/design-system/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"

/** A new failure takes the place of the last one. */
const RETRY_TOAST = "voice-input-retry"

type Retry = () => Promise<unknown>

/** Recordings that nobody has written down yet, the oldest first. They wait for as long as the toast stands there. */
let waiting: readonly Retry[] = []

/** Says why a recording is no text yet, and offers to try again, also with those that failed before. */
export function offerRetry(title: string, label: string, retry: Retry): void {
  const offered = [...waiting, retry]
  waiting = offered
  const forget = (): void => {
    if (waiting === offered) waiting = []
  }
  const onClick = (): void => {
    forget()
    toast.dismiss(RETRY_TOAST)
    void retryInTurn(offered)
  }
  // Nobody says ten minutes once more.
  const options = { id: RETRY_TOAST, duration: Infinity, onDismiss: forget }
  toast.error({ title, actions: [{ children: label, onClick }] }, options)
}

/** What was said first is written first. */
async function retryInTurn(retries: readonly Retry[]): Promise<void> {
  const leaving = new AbortController()
  const release = keepForAccount({ stop: () => leaving.abort() })
  for (const retry of retries) if (!leaving.signal.aborted) await retry()
  release()
}
