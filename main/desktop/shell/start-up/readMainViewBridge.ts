/*
 * Puts the facts in front of the main view's bridge script as a constant, so that they are there
 * before the script's first statement runs.
 */
import { readFileSync } from "node:fs"
import { join } from "node:path"
import type { App } from "#desktop-shell"
import type { DesktopFacts } from "#shared/desktop/desktop-api/index.ts"
import { build, FILE_PROTOCOL_SCHEME } from "../../../base/app/index.ts"

type GivenFacts = Pick<DesktopFacts, "featureFlagOverrides" | "canvasRendererUrls">

/** The main view's bridge script, with what it has to know when it begins. */
export function readMainViewBridge({ version, isPackaged }: App, given: GivenFacts = {}): string {
  const facts: DesktopFacts = {
    version,
    isDev: !isPackaged,
    scheme: FILE_PROTOCOL_SCHEME,
    platform: process.platform,
    ...given
  }
  const script = readFileSync(join(build.bridgeFolder, "mainView.js"), "utf8")
  // JSON.stringify drops undefined fields, so an override given as undefined is missing from the
  // constant.
  return `const desktopFacts = ${JSON.stringify(facts)};\n${script}`
}
