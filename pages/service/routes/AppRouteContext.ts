import type { QueryClient } from "@tanstack/react-query"
import type { Access } from "../account/index.ts"
import type { procedureUtils } from "../query/index.ts"

/** What every gate and loader is given. */
export interface AppRouteContext {
  readonly access: Access
  readonly queryClient: QueryClient
  readonly procedureUtils: typeof procedureUtils
  readonly readNavigation: () => RouteNavigation
}

export interface RouteNavigation {
  /** The history's address now, with query and fragment. */
  readonly href: string
  /** Of the page that is on the screen meanwhile. Null until the router has reached its first one. */
  readonly shownHref: string | null
}
