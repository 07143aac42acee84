import { startsWithNames } from "./excludedNames.ts"

/** All names here are folded: in lower case. */
const CREDENTIAL_FILES: ReadonlySet<string> = new Set([
  ".env",
  ".envrc",
  ".netrc",
  "_netrc",
  ".git-credentials",
  ".npmrc",
  ".yarnrc.yml",
  ".pypirc",
  ".pgpass",
  "pgpass.conf",
  ".my.cnf",
  ".mylogin.cnf",
  ".htpasswd",
  ".dockercfg",
  ".s3cfg",
  ".boto",
  ".vault-token",
  ".terraformrc",
  "terraform.rc",
  "credentials.tfrc.json",
  "id_rsa",
  "id_dsa",
  "id_ecdsa",
  "id_ecdsa_sk",
  "id_ed25519",
  "id_ed25519_sk",
  // A Windows user's part of the registry.
  "ntuser.dat"
])

/** They show which settings there are, and hold none. */
const ENV_TEMPLATE_FILES: ReadonlySet<string> = new Set([
  ".env.example",
  ".env.sample",
  ".env.template",
  ".env.dist",
  ".env.defaults"
])

const CREDENTIAL_EXTENSIONS = [
  ".pem",
  ".key",
  ".p12",
  ".pfx",
  ".jks",
  ".keystore",
  ".ppk",
  ".kdb",
  ".kdbx",
  ".keychain",
  ".keychain-db"
] as const

const CREDENTIAL_SUFFIXES: readonly (readonly string[])[] = [
  [".docker", "config.json"],
  [".kube", "config"],
  [".cargo", "credentials"],
  [".cargo", "credentials.toml"],
  [".gem", "credentials"],
  [".m2", "settings.xml"],
  [".gradle", "gradle.properties"],
  [".composer", "auth.json"],
  [".config", "composer", "auth.json"],
  [".config", "gh", "hosts.yml"],
  [".config", "git", "credentials"],
  [".config", "rclone", "rclone.conf"],
  ["etc", "shadow"],
  ["etc", "gshadow"]
]

const CREDENTIAL_FOLDERS: readonly (readonly string[])[] = [
  [".ssh"],
  [".gnupg"],
  [".aws"],
  [".azure"],
  [".password-store"],
  [".config", "gcloud"],
  [".local", "share", "keyrings"],
  ["library", "keychains"],
  ["appdata", "roaming", "gnupg"],
  ["appdata", "roaming", "microsoft", "credentials"],
  ["appdata", "roaming", "microsoft", "protect"],
  ["appdata", "local", "microsoft", "credentials"],
  ["appdata", "local", "microsoft", "vault"],
  // Browsers: cookies and stored passwords.
  [".mozilla"],
  [".config", "chromium"],
  [".config", "google-chrome"],
  [".config", "microsoft-edge"],
  ["library", "cookies"],
  ["library", "application support", "firefox"],
  ["library", "application support", "google", "chrome"],
  ["library", "application support", "microsoft edge"],
  ["appdata", "roaming", "mozilla"],
  ["appdata", "local", "google", "chrome", "user data"],
  ["appdata", "local", "microsoft", "edge", "user data"]
]

/** Whether a file holds credentials, by its folded names from the top. */
export function fileNamesExcluded(names: readonly string[]): boolean {
  const fileName = names.at(-1) ?? ""
  return (
    CREDENTIAL_FILES.has(fileName) ||
    (fileName.startsWith(".env.") && !ENV_TEMPLATE_FILES.has(fileName)) ||
    CREDENTIAL_EXTENSIONS.some((extension) => fileName.endsWith(extension)) ||
    containsCredentialFolder(names.slice(0, -1)) ||
    CREDENTIAL_SUFFIXES.some((suffix) => startsWithNames(names.slice(-suffix.length), suffix))
  )
}

/** Whether names lead through a folder, or to one, that is there for credentials. */
export function containsCredentialFolder(names: readonly string[]): boolean {
  return names.some((_, index) =>
    CREDENTIAL_FOLDERS.some((folder) => startsWithNames(names.slice(index), folder))
  )
}
