import type { Environment } from "../../work/login-shell/index.ts"

/** Where git and its settings are. All others name one repository, or how somebody else wants to use it. */
const OWN_VARIABLE =
  /^GIT_(?:CONFIG_(?:GLOBAL|SYSTEM|NOSYSTEM)|EXEC_PATH|CEILING_DIRECTORIES|DISCOVERY_ACROSS_FILESYSTEM)$/

/** For commands that only look: they disturb nobody, ask nothing and reach no other machine. */
export function gitEnvironment(environment: Environment): Environment {
  const kept = Object.entries(environment).filter(
    ([name]) => !/^GIT_/i.test(name) || OWN_VARIABLE.test(name.toUpperCase())
  )
  return {
    ...Object.fromEntries(kept),
    LC_ALL: "C",
    GIT_OPTIONAL_LOCKS: "0",
    GIT_TERMINAL_PROMPT: "0",
    // A partial clone would fetch what is missing, with programs that its settings name. Names no protocol.
    GIT_ALLOW_PROTOCOL: ":",
    GIT_NO_LAZY_FETCH: "1",
    GIT_LFS_SKIP_SMUDGE: "1"
  }
}
