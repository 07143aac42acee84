/*
 * Builds the context that a route's loader is run with, and turns the way the loader ends into a
 * string that can be compared. The context holds the page's one shared `queryClient`, so what one
 * load leaves in its cache is still there for the next.
 */
import { answerService } from "../../account/examples/answerService.ts"
import { aSession } from "../../account/examples/aSession.ts"
import type { AppSettings } from "../../account/index.ts"
import { procedureUtils, queryClient } from "../../query/index.ts"
import type { AppRouteContext } from "../AppRouteContext.ts"

const settingsOn = [
  "chatTabEnabled",
  "workTabEnabled",
  "workAccessEnabled",
  "oskaCodeWebEnabled",
  "oskaWorkPluginsEnabled"
]

/** What a loader is given, with a service that answers so. Gives the calls that it gets, too. */
export function aRouteContext(
  answers: Parameters<typeof answerService>[0] = {},
  off: readonly (keyof AppSettings)[] = []
) {
  const asked = answerService(answers)
  // Turning off "chatTabEnabled" gives it `{ value: false }` and the other four `{ value: true }`.
  // A setting that `settingsOn` doesn't name is absent altogether, which the cast hides from the
  // type checker.
  const settings = Object.fromEntries(
    settingsOn.map((name) => [name, { value: !off.includes(name as keyof AppSettings) }])
  ) as unknown as AppSettings
  const context: AppRouteContext = {
    access: { session: aSession(), settings, servesChat: true },
    queryClient,
    procedureUtils,
    readNavigation: () => ({ href: "/", shownHref: null })
  }
  return { context, asked }
}

/** How a loader ends, as the router sees it. */
export async function outcomeOf(load: () => Promise<unknown> | undefined): Promise<string> {
  try {
    await load()
    return "page"
  } catch (error) {
    const { isNotFound, options } = error as {
      readonly isNotFound?: boolean
      readonly options?: { readonly href?: string }
    }
    // A redirect is told by its `href`, anything else as text: `new Error("x")` gives "Error: x".
    return isNotFound ? "not found" : (options?.href ?? String(error))
  }
}
