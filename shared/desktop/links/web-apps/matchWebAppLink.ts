/** A program that opens the links of a website. */
export interface WebLinkApp {
  readonly id: string
  readonly name: string
  /** Of the program's own links, with the colon. */
  readonly schemes: readonly string[]
  readonly routes: readonly WebLinkRoute[]
}

export interface WebLinkRoute {
  /** Fits the whole host name. */
  readonly host: RegExp
  /** Fits the whole path. */
  readonly path: RegExp
  /** Values of named groups that are pages about the program and none inside it. In lower case. */
  readonly website?: Readonly<Record<string, ReadonlySet<string>>>
  readonly target: (link: WebLinkParts) => LinkTarget | null
}

export interface WebLinkParts {
  readonly url: URL
  readonly groups: Readonly<Record<string, string | undefined>>
  readonly segments: readonly string[]
}

export type LinkTarget = ReadyTarget | DeferredTarget

export interface ReadyTarget {
  readonly _tag: "Ready"
  readonly url: URL
}

/** The program names a workspace by an id, and the web address by its host. */
export interface DeferredTarget {
  readonly _tag: "Deferred"
  readonly workspace: string
  readonly build: (workspaceId: string) => URL | null
}

export interface WebAppLink {
  readonly app: WebLinkApp
  readonly target: LinkTarget
}

/** The program that opens a web address, and the program's own link for it. */
export function matchWebAppLink(apps: readonly WebLinkApp[], url: URL): WebAppLink | null {
  if (url.protocol !== "https:" || url.port || url.username || url.password) return null
  for (const app of apps) {
    for (const route of app.routes) {
      const target = inOwnSchemes(app, routeTarget(route, url))
      if (target) return { app, target }
    }
  }
  return null
}

function routeTarget(route: WebLinkRoute, url: URL): LinkTarget | null {
  const host = matchWhole(route.host, url.hostname)
  const path = matchWhole(route.path, url.pathname)
  if (!host || !path) return null
  const groups: WebLinkParts["groups"] = { ...host.groups, ...path.groups }
  const isWebsite = Object.entries(route.website ?? {}).some(([name, pages]) =>
    pages.has(groups[name]?.toLowerCase() ?? "")
  )
  if (isWebsite) return null
  const segments = url.pathname.split("/").filter(Boolean)
  return orNull(() => route.target({ url, groups, segments }))
}

/** What a web page says must never start another program than its own. */
function inOwnSchemes({ schemes }: WebLinkApp, target: LinkTarget | null): LinkTarget | null {
  const ifOwn = (url: URL | null) => (url && schemes.includes(url.protocol) ? url : null)
  if (!target) return null
  if ("url" in target) return ifOwn(target.url) && target
  return { ...target, build: (id) => ifOwn(orNull(() => target.build(id))) }
}

function matchWhole(pattern: RegExp, text: string): RegExpExecArray | null {
  return new RegExp(`^(?:${pattern.source})$`, pattern.flags).exec(text)
}

/** An address can hold what nobody expected, such as a broken escape; then it stays a web link. */
function orNull<Value>(make: () => Value | null): Value | null {
  try {
    return make()
  } catch {
    return null
  }
}
