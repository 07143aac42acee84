import type { LinkSource, NavigationRpcs } from "#shared/desktop/navigation/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { valueOf } from "./valueOf.ts"

/** Opens links outside the page: in the browser, in a code editor or in the program of their scheme. */
export function linkOpenerApi(ipc: RpcRuntime<typeof NavigationRpcs>) {
  const openLink = (href: string, source: LinkSource) =>
    valueOf(ipc.command("navigation.openLink", { href, source }))
  return {
    openLink,
    /** `source` may be any place of the page; all of them but the meetings are in chats. */
    openWebLink: (href: string, source: string) =>
      openLink(href, source === "meeting" ? "meeting" : "chat"),
    /** Gives false when the link was left alone: it has no program, or the user wants the browser. */
    openWebLinkInApp: (href: string, source: LinkSource) =>
      valueOf(ipc.command("navigation.openWebLinkInApp", { href, source })),
    openFileLink: (href: string) => openLink(href, "chat"),
    inspectFileLink: (href: string) => valueOf(ipc.command("navigation.inspectFileLink", { href }))
  }
}
