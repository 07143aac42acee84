import framePageWorld from "../in-page/frame-scripts/pageWorld.ts?script"
import frameShellWorld from "../in-page/frame-scripts/shellWorld.ts?script"
import pageWorld from "../in-page/pageWorld.ts?script"
import shellWorld from "../in-page/shellWorld.ts?script"

/** Goes first, since it waits for what the other one brings. */
export function pageWorldScript(domain: string, bridgeScript: string): string {
  const runBridge = `(desktopShell) => {\n${bridgeScript}\n}`
  return `(() => {\n${pageWorld}\nscript(${JSON.stringify(domain)}, ${runBridge})\n})()`
}

export function shellWorldScript(domain: string, secret: string): string {
  const parameters = [domain, secret].map((text) => JSON.stringify(text))
  return `(() => {\n${shellWorld}\nscript(${parameters.join()})\n})()`
}

/** The scripts of a session, each in a function of its own. */
export function framePageWorldScript(scripts: readonly string[]): string {
  const functions = scripts.map((script) => `((desktopShell) => {\n${script}\n})(host);`)
  return `(() => {\n${framePageWorld}\nscript((host) => {\n${functions.join("\n")}\n})\n})()`
}

export const frameShellWorldScript = `(() => {\n${frameShellWorld}\nscript()\n})()`
