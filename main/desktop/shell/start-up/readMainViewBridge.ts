import { readFileSync } from "node:fs"
import { join } from "node:path"
import type { App } from "#desktop-shell"
import type { DesktopFacts } from "#shared/desktop/desktop-api/index.ts"
import type { FeatureFlags } from "#shared/service/session.ts"
import { FILE_PROTOCOL_SCHEME } from "../app-origin/registerWendleScheme.ts"
import { build } from "./build.ts"

/** The main view's bridge script, with what it has to know when it begins. */
export function readMainViewBridge(
  { version, isPackaged }: App,
  featureFlagOverrides: FeatureFlags = {}
): string {
  const facts: DesktopFacts = {
    version,
    isDev: !isPackaged,
    scheme: FILE_PROTOCOL_SCHEME,
    platform: process.platform,
    featureFlagOverrides
  }
  const script = readFileSync(join(build.bridgeFolder, "mainView.js"), "utf8")
  return `const desktopFacts = ${JSON.stringify(facts)};\n${script}`
}
