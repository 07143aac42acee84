import type { TRPCLink } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"

/** Another object for each account that the page has had. */
let account = {}

/** What was asked for until now gets no answer and no error any more, so that nobody goes on with it. */
export function dropAnswersOnTheirWay(): void {
  account = {}
}

export const lateAnswersLink: TRPCLink<ServiceRouter> =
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
