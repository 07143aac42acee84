import { keepForAccount } from "../../service/account-change/index.ts"

/** By document, the newest change that is on its way. */
const newest = new Map<string, Promise<unknown>>()
let accountsBefore = 0

keepForAccount({
  stop() {
    accountsBefore += 1
    newest.clear()
  }
})

/**
 * Makes a change once the ones before it have come to their end, or an older text could arrive last.
 * Nothing that still waits goes out for the next person.
 */
export function inOrder<Answer>(
  documentId: string,
  change: () => Promise<Answer>
): Promise<Answer> {
  const account = accountsBefore
  const changeIfSame = () =>
    account === accountsBefore
      ? change()
      : Promise.reject(new DOMException("Somebody else has signed in", "AbortError"))
  const before = newest.get(documentId)
  const changing = before ? before.then(changeIfSame, changeIfSame) : change()
  newest.set(documentId, changing)
  const forget = () => {
    if (newest.get(documentId) === changing) newest.delete(documentId)
  }
  changing.then(forget, forget)
  return changing
}
