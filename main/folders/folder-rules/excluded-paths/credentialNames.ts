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
  ".credentials.json",
  "oauth_creds.json",
  ".databrickscfg",
  ".fetchmailrc",
  ".mbsyncrc",
  ".msmtprc",
  ".offlineimaprc",
  ".rclone.conf",
  "rclone.conf",
  ".sentryclirc",
  ".smbcredentials",
  "kaggle.json",
  "wpa_supplicant.conf",
  // What a file transfer program knows of its servers.
  "recentservers.xml",
  "sitemanager.xml",
  "id_rsa",
  "id_dsa",
  "id_ecdsa",
  "id_ecdsa_sk",
  "id_ed25519",
  "id_ed25519_sk",
  "adbkey",
  "secring.gpg",
  "wallet.dat",
  // Browsers and mail programs keep these in profiles of any name: passwords, cookies and cards.
  "cookies",
  "cookies.binarycookies",
  "cookies.dat",
  "cookies.sqlite",
  "key3.db",
  "key4.db",
  "login data",
  "login data for account",
  "logins.json",
  "logins-backup.json",
  "signons.sqlite",
  "web data",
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
  ".keychain-db",
  ".kwl",
  ".remmina"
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
  [".config", "configstore", "firebase-tools.json"],
  [".config", "doctl", "config.yaml"],
  [".config", "gh", "hosts.yml"],
  [".config", "git", "credentials"],
  [".config", "glab-cli", "config.yml"],
  [".config", "hcloud", "cli.toml"],
  [".config", "hub"],
  [".config", "netlify", "config.json"],
  [".config", "pypoetry", "auth.toml"],
  [".config", "stripe", "config.toml"],
  ["com.vercel.cli", "auth.json"],
  ["containers", "auth.json"],
  [".dbt", "profiles.yml"],
  ["filezilla", "filezilla.xml"],
  [".fly", "config.yml"],
  ["huggingface", "token"],
  [".huggingface", "token"],
  [".pulumi", "credentials.json"],
  [".purple", "accounts.xml"],
  [".snowflake", "connections.toml"],
  [".snowsql", "config"],
  ["etc", "shadow"],
  ["etc", "gshadow"]
]

const CREDENTIAL_FOLDERS: readonly (readonly string[])[] = [
  [".ssh"],
  [".gnupg"],
  [".aws"],
  [".azure"],
  [".password-store"],
  [".config", "1password"],
  [".config", "bitwarden"],
  [".config", "bitwarden cli"],
  [".config", "gcloud"],
  [".config", "op"],
  [".local", "share", "gopass"],
  [".local", "share", "keyrings"],
  [".subversion", "auth"],
  ["kwallet"],
  ["kwalletd"],
  // Where programs built on a browser stay signed in.
  ["local storage", "leveldb"],
  ["networkmanager", "system-connections"],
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

/** What editors, databases and people put behind the name of a file that they keep a copy of. */
const COPY_MARK =
  /(?:~|-(?:journal|shm|wal)|\.(?:bak|backup|copy|old|orig|save|sw[op]|tmp|\d{1,8})| copy| \((?:copy|\d+)\))$/

/** Whether a file holds credentials, by its folded names from the top. A copy holds them, too. */
export function fileNamesExcluded(names: readonly string[]): boolean {
  const folders = names.slice(0, -1)
  let name = names.at(-1) ?? ""
  if (holdsCredentials(names, name)) return true
  while (COPY_MARK.test(name)) {
    name = name.replace(COPY_MARK, "")
    // An editor's own copies are hidden.
    const originals = [name, name.replace(/^\./, "")]
    if (originals.some((original) => holdsCredentials([...folders, original], original)))
      return true
  }
  return false
}

function holdsCredentials(names: readonly string[], fileName: string): boolean {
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
