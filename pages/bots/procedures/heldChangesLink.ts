import type { TRPCLink } from "@trpc/client"
import { observable, type Unsubscribable } from "@trpc/server/observable"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import { keepForAccount } from "../../service/account-change/index.ts"

let isHeld = false
/** Each sends a change. */
let waiting = new Set<() => void>()

keepForAccount({
  hold(isHeldNow) {
    isHeld = isHeldNow
    if (isHeld) return
    const changes = waiting
    waiting = new Set()
    for (const send of changes) send()
  },
  // What still waits was meant for the last account.
  reset() {
    isHeld = false
    waiting = new Set()
  }
})

/**
 * A change that is sent while somebody goes to another workspace would be made there, such as the second step of
 * taking on a bot. It waits until they stay after all.
 */
export const heldChangesLink =
  (): TRPCLink<BotRouter> =>
  () =>
  ({ op, next }) =>
    observable((observer) => {
      let sending: Unsubscribable | undefined
      const send = (): void => {
        sending = next(op).subscribe(observer)
      }
      if (op.type === "mutation" && isHeld) waiting.add(send)
      else send()
      return () => {
        waiting.delete(send)
        sending?.unsubscribe()
      }
    })
