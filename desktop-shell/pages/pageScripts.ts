import pageWorld from "../in-page/pageWorld.ts?script"
import shellWorld from "../in-page/shellWorld.ts?script"

/** Goes first, since it waits for what the other one brings. */
export function pageWorldScript(domain: string, bridgeScript: string): string {
  const runBridge = `(desktopShell) => {\n${bridgeScript}\n}`
  return `(() => {\n${pageWorld}\nscript(${JSON.stringify(domain)}, ${runBridge})\n})()`
}

export function shellWorldScript(domain: string): string {
  return `(() => {\n${shellWorld}\nscript(${JSON.stringify(domain)})\n})()`
}
