import { isAbsolute, join, normalize, sep } from "node:path"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { SPORLE_REPORT_FILE } from "./files.ts"
import { caseInsensitiveGlob, directoryGrant, exactGrant } from "./grants.ts"

/** Nobody is there to be asked: what the lists below don't allow is refused. */
export const SPORLE_APPROVAL_POLICY = "ask"

/** Where people keep what nobody else may know. */
const SENSITIVE_GLOBS = [
  "**/.env",
  "**/.env.*",
  "**/.envrc",
  "**/.netrc",
  "**/.npmrc",
  "**/.pypirc",
  "**/.git-credentials",
  "**/.ssh/**",
  "**/.gnupg/**",
  "**/.aws/**",
  "**/.azure/**",
  "**/.kube/**",
  "**/.docker/config.json",
  "**/id_rsa*",
  "**/id_ecdsa*",
  "**/id_ed25519*",
  "**/*.pem",
  "**/*.key",
  "**/*.p12",
  "**/*.pfx",
  "**/*.keystore",
  "**/*.kdbx",
  "**/credentials",
  "**/credentials.*",
  "**/secrets/**",
  "**/secrets.*"
]

export interface SporleAgentFolders {
  /** The runtime's home. */
  readonly oskaHome: string
  /** The run's folder, free of links. */
  readonly workspace: string
  /** Of the sessions' projects. */
  readonly directories: readonly string[]
  /** The user's own folder, under each of its names. */
  readonly userHomes: readonly string[]
}

/** The agent's settings in a run's folder: it reads, and writes its report. */
export function sporleOskaConfig({
  oskaHome,
  workspace,
  directories,
  userHomes
}: SporleAgentFolders): string {
  // The runtime puts there what is too long for an answer.
  const results = [
    exactGrant(join(oskaHome, "logs", "session", "unified")),
    "*",
    "tool-results",
    "*"
  ]
  const readable = [
    directoryGrant(workspace),
    results.join(sep),
    ...readableDirectories(directories, userHomes).map(directoryGrant)
  ]
  return `# Written by Oska Desktop before each run of Sporle. See agent-config.
enabled_tools = ${toml(["read_file", "write_file"])}
enable_subagents = false
enable_background_processes = false
enable_connectors = false
enable_auto_approve = false
default_agent = "default"
default_approval_policy = ${toml(SPORLE_APPROVAL_POLICY)}
outside_workdir = "deny"

[tools.read_file]
permission = "never"
allowlist = ${toml(readable)}
denylist = ${toml(SENSITIVE_GLOBS.map(caseInsensitiveGlob))}

[tools.write_file]
permission = "never"
allowlist = ${toml([exactGrant(join(workspace, SPORLE_REPORT_FILE))])}
`
}

/** Those outside the user's home, where much lies beside the projects that is nobody's business. */
function readableDirectories(folders: readonly string[], homes: readonly string[]) {
  const readable = folders
    .filter((folder) => isAbsolute(folder))
    .map((folder) => normalize(folder))
    .filter((folder) => !homes.some((home) => isInsideFolder(home, folder)))
    .map((folder) => folder.replace(/(?<=.)[\\/]+$/, ""))
  return [...new Set(readable)]
}

/** JSON's texts and lists are TOML's, too, but for one control character. */
const toml = (value: string | readonly string[]): string =>
  JSON.stringify(value).replaceAll("\u007F", "\\u007F")
