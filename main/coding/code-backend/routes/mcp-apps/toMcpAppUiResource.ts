/*
 * Turns what a local server returned for a UI resource into the answer for the page. The HTML and
 * the wishes come from the extraction, while the domain is a hash over the account and the
 * identity of the plugin or server. The same app thus keeps its domain between reads, and another
 * account gets a different one.
 */
import { createHash } from "node:crypto"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { AnswerOf } from "../../contract/operations.ts"
import { refusal } from "../../errors/refusals.ts"
import type { LocalMcpAppResource } from "../../local/LocalCode.ts"
import { extractUiResourceData } from "./extractUiResourceData.ts"

/** The app's page as it is shown. Its origin is decided here: an app could name that of another one. */
export function toMcpAppUiResource({
  read,
  owner,
  server,
  uri,
  devicePermissionsDisabled
}: {
  readonly read: LocalMcpAppResource
  readonly owner: string
  readonly server: string
  readonly uri: string
  readonly devicePermissionsDisabled: boolean
}): AnswerOf<CodeContract["sessions"]["readMcpAppUiResource"]> {
  const page = readMcpAppPage(read, uri)
  if (!page) throw refusal("NOT_FOUND", "The MCP App page was not found.")
  const { html, csp, permissions } = page
  const { source } = read
  return {
    html,
    ...(csp && { csp }),
    ...(permissions && !devicePermissionsDisabled && { permissions }),
    domain:
      source.kind === "plugin"
        ? localPluginMcpAppDomain({ ...source, owner, server })
        : localMcpServerAppDomain({ ...source, owner, server })
  }
}

/**
 * Undefined when nothing came or when the first entry names another URI, which the caller turns
 * into NOT_FOUND. A matching entry of the wrong type throws from the extraction instead.
 */
function readMcpAppPage(read: LocalMcpAppResource, uri: string) {
  const [first] = read.contents
  return isRecord(first) && first["uri"] === uri ? extractUiResourceData(read) : undefined
}

/**
 * The parts are hashed as a JSON array, so "ab", "c" and "a", "bc" stay apart. Changing their
 * order or number gives existing apps a new domain.
 */
export const localPluginMcpAppDomain = (app: {
  readonly owner: string
  readonly pluginName: string
  readonly pluginRoot: string
  readonly server: string
}): string => domainOf("plugin", app.owner, app.pluginName, app.pluginRoot, app.server)

/**
 * A changed fingerprint gives a new domain even when the server keeps its name.
 */
export const localMcpServerAppDomain = (app: {
  readonly owner: string
  readonly server: string
  readonly fingerprint: string
}): string => domainOf("server", app.owner, app.server, app.fingerprint)

/** Fits into a host name. */
const domainOf = (...parts: readonly string[]): string =>
  createHash("sha256").update(JSON.stringify(parts)).digest("hex").slice(0, 40)
