import type { Protocol } from "devtools-protocol"
import type { ProtocolSession } from "../browser/Protocol.ts"
import {
  framePageWorldScript,
  frameShellWorldScript,
  pageWorldScript,
  shellWorldScript
} from "./pageScripts.ts"
import { autoAttach } from "./PageTargets.ts"

/** Name of the world that the page's scripts cannot reach, and of the function by which it reports. */
export const shellWorld = "desktop-shell"
const reportBinding = "desktopShellReport"

export interface Preparation {
  readonly domain: string
  /** By which our scripts in the documents of one page know each other. */
  readonly secret: string
  readonly bridgeScript: string
  /** For every frame, whatever its site. */
  readonly frameScripts: readonly string[]
  readonly userAgent: Promise<Protocol.Emulation.SetUserAgentOverrideRequest>
}

/**
 * Has the documents of a page, or of a frame of another site, begin with our scripts. Settles when
 * the next document will: one that commits sooner would do without.
 */
export async function prepareTarget(
  session: ProtocolSession,
  { domain, secret, bridgeScript, frameScripts, userAgent }: Preparation
): Promise<void> {
  await Promise.all([
    userAgent.then((request) => session.send("Emulation.setUserAgentOverride", request)),
    session.send("Target.setAutoAttach", autoAttach),
    session.send("Page.enable"),
    session.send("Page.setLifecycleEventsEnabled", { enabled: true }),
    session.send("Log.enable"),
    session.send("Runtime.addBinding", {
      name: reportBinding,
      executionContextName: shellWorld
    }),
    session.send("Runtime.enable"),
    // They run in this order: the second one hands a port to the first.
    session.send("Page.addScriptToEvaluateOnNewDocument", {
      source: pageWorldScript(domain, bridgeScript)
    }),
    session.send("Page.addScriptToEvaluateOnNewDocument", {
      source: shellWorldScript(domain, secret),
      worldName: shellWorld
    }),
    ...(frameScripts.length > 0 ? addFrameScripts(session, frameScripts) : [])
  ])
}

const addFrameScripts = (session: ProtocolSession, scripts: readonly string[]) => [
  session.send("Page.addScriptToEvaluateOnNewDocument", { source: framePageWorldScript(scripts) }),
  session.send("Page.addScriptToEvaluateOnNewDocument", {
    source: frameShellWorldScript,
    worldName: shellWorld
  })
]
