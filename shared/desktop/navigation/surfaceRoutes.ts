export type ProductSurface = "chat" | "code" | "work" | "bots"

/** Which further segments a route owns. */
export type RouteKind =
  | "subtree"
  | "children"
  | "page"
  | "conversations"
  | "meetings"
  | "project"
  | "entry"

export interface OwnedRoute {
  readonly kind: RouteKind
  readonly path: string
}

/** The code sessions of agents that have a name lie below it. */
export const AGENTS_ROUTE = "/agents"

/** The surfaces that the app itself serves, in the order in which they claim a path. */
export const bundledSurfaces: readonly ProductSurface[] = ["code", "bots", "work", "chat"]

export const surfaceRoutes: Readonly<Record<ProductSurface, readonly OwnedRoute[]>> = {
  code: [
    { kind: "subtree", path: "/code" },
    { kind: "children", path: AGENTS_ROUTE }
  ],
  bots: [{ kind: "subtree", path: "/bots" }],
  work: [
    { kind: "meetings", path: "/work/meetings" },
    { kind: "project", path: "/work/projects" },
    { kind: "page", path: "/work/temporary-chat" },
    { kind: "page", path: "/work/emojis" },
    { kind: "page", path: "/work/memories" },
    { kind: "subtree", path: "/knowledge" },
    { kind: "conversations", path: "/work" }
  ],
  chat: [
    { kind: "project", path: "/chat/projects" },
    { kind: "page", path: "/chat/memories" },
    { kind: "conversations", path: "/chat" },
    { kind: "page", path: "/incognito" },
    { kind: "subtree", path: "/apps" },
    { kind: "subtree", path: "/connections" },
    { kind: "subtree", path: "/chat-agents" },
    { kind: "subtree", path: "/libraries" },
    { kind: "subtree", path: "/plugins" },
    { kind: "subtree", path: "/skills" },
    { kind: "subtree", path: "/tasks" },
    { kind: "entry", path: "/shared/canvas" }
  ]
}
