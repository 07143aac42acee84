import type { TRPCLink } from "@trpc/client"
import type { AnyRouter } from "@trpc/server"
import { observable } from "@trpc/server/observable"

/** Another object for each account that the page has had. */
let account = {}

/** What was asked for until now gets no answer and no error any more, so that nobody goes on with it. */
export function dropAnswersOnTheirWay(): void {
  account = {}
}

export const lateAnswersLink =
  <Router extends AnyRouter>(): TRPCLink<Router> =>
  () =>
  ({ op, next }) =>
    observable((observer) => {
      const askedFor = account
      const ifCurrent = (tell: () => void): void => {
        if (askedFor === account) tell()
      }
      return next(op).subscribe({
        next: (answer) => ifCurrent(() => observer.next(answer)),
        error: (error) => ifCurrent(() => observer.error(error)),
        complete: () => ifCurrent(() => observer.complete())
      })
    })
