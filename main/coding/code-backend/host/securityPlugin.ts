/*
 * Tells how the app's security plugin stands in a running backend, and turns it on or off there.
 * The state comes from the backend's list of plugins, found by name; only a plugin with the scope
 * "builtin" counts as the app's own.
 */
import type { SecurityPluginState } from "#shared/desktop/code-settings/rpc.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { RunningAppServerCodeBackend } from "../local/RunningAppServerCodeBackend.ts"

/** The plugin that ships with the app and looks for risky changes. */
const OSKA_SECURITY_PLUGIN_NAME = "oska-security"

const logger = getLogger("CodeLocal")
/**
 * Holds the backends whose rejection is already in the log, so repeated reads of the state don't
 * repeat the warning. Being weak, it keeps no closed backend in memory.
 */
const reported = new WeakSet<RunningAppServerCodeBackend>()

type Backend = Pick<RunningAppServerCodeBackend, "plugins">

/** `root` is its folder in the app; null when the app has none. */
export async function getOskaSecurityPluginState(
  backend: RunningAppServerCodeBackend | null,
  root: string | null
): Promise<SecurityPluginState> {
  if (!backend) return { status: "not_loaded" }
  const { plugins, issues } = await backend.plugins.listHostPlugins()
  const plugin = plugins.find(({ name }) => name === OSKA_SECURITY_PLUGIN_NAME)
  if (!plugin) {
    // Without a folder in the app, a missing plugin is expected. With one, its absence means that
    // the backend refused it.
    if (root === null) return { status: "not_loaded" }
    reportRejectedOskaSecurityPlugin(backend, root, issues)
    return { status: "rejected" }
  }
  // Another plugin has taken the name, so the page gets that one's folder instead of switches for
  // the app's own.
  if (plugin.scope !== "builtin") return { status: "replaced", root: plugin.root }
  const { enabled, locked, collidesWith } = plugin
  return { status: "loaded", enabled, locked, collidesWith }
}

/** Plugins that would keep it out of sessions go off in the same step. */
export const setOskaSecurityPluginEnabled = async (
  { plugins }: Backend,
  enabled: boolean
): Promise<{ readonly turnedOff: readonly string[] }> => {
  const name = OSKA_SECURITY_PLUGIN_NAME
  const { turnedOff } = await plugins.setHostPluginEnabled({
    name,
    enabled,
    turnOffCollisions: true
  })
  return { turnedOff }
}

function reportRejectedOskaSecurityPlugin(
  backend: RunningAppServerCodeBackend,
  root: string,
  issues: readonly { readonly file: string; readonly message: string }[]
): void {
  if (reported.has(backend)) return
  reported.add(backend)
  // Keeps issues of the folder itself or of files in it. The slash matters: for the root
  // `/app/sec` it lets in `/app/sec/a.json` but not `/app/sec-old/a.json`.
  const messages = issues
    .filter(({ file }) => file === root || file.startsWith(`${root}/`))
    .map(({ message }) => message)
  logger.warn("The app server did not load the Oska security plugin", { messages })
}
