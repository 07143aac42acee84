import type { Environment } from "../../work/login-shell/index.ts"

/** They tell of the terminal that the app was started in, or of the app itself. */
const FOREIGN =
  /^(?:OSKA_.*|COLUMNS|LINES|STY|TERM(?:CAP|_PROGRAM.*|_SESSION_ID)?|TMUX(?:_PANE)?|VTE_VERSION|WINDOW(?:ID)?)$/

/** What a shell in one of our terminals begins with. */
export function terminalEnvironment(
  environment: Environment,
  platform: NodeJS.Platform = process.platform
): Environment {
  const own = Object.entries(environment).filter(([name]) => !FOREIGN.test(name))
  const hasLanguage = ["LC_ALL", "LC_CTYPE", "LANG"].some((name) => environment[name])
  return {
    ...Object.fromEntries(own),
    // Programs that start outside a terminal often get no language, and would take text for ASCII.
    ...(!hasLanguage &&
      platform !== "win32" && {
        LC_CTYPE: platform === "darwin" ? "UTF-8" : "C.UTF-8"
      }),
    COLORTERM: "truecolor",
    TERM_PROGRAM: "Oska"
  }
}
