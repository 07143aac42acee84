/** What this machine's agent host keeps a plugin under. */
export interface LocalPluginAddress {
  /** Unique where it is installed. */
  readonly name: string
  /** Null for a plugin of the whole machine. */
  readonly projectId: string | null
  /** The project's folder that holds it. */
  readonly directoryPath: string | null
}

/** The steps on a package's way to this machine. */
export type LocalPluginPendingKind = "waiting" | "downloading" | "installing"

export interface LocalPluginPackage {
  readonly status: "ready" | "failed" | LocalPluginPendingKind
  /** How much of a download is there, from 0 to 1. Null when nobody knows. */
  readonly progress: number | null
}

/** An outside service that a plugin wants to use. */
export interface LocalPluginConnector {
  /** As the plugin calls it. */
  readonly id: string
  /** Null, like its name in the account, for one that the account's catalogue does not have. */
  readonly displayName: string | null
  /** The name under which it has a page in Connections. */
  readonly connectorId: string | null
  readonly status: "connected" | "needs_connection" | "invalid_credentials" | "unknown"
}

/** What a plugin comes to in sessions: of one project, or of all. */
export interface LocalPluginReach {
  /** "on", or why sessions go without it. A host that does not say leaves it out. */
  readonly effective?: string | null
  /** Names of plugins whose tools are called the same. */
  readonly collidesWith: readonly string[]
}

export interface LocalPluginException extends LocalPluginReach {
  readonly projectId: string
}

export interface LocalPluginStarter {
  /** By the code of its language. */
  readonly text: Readonly<Record<string, string>>
  /** The text is a whole request, and not the beginning of one. */
  readonly submit: boolean
}

/** A plugin on this machine, with what its author says of it. */
export interface LocalPlugin extends LocalPluginAddress, LocalPluginReach {
  /** May be empty. */
  readonly displayName: string
  readonly description: string
  /** A drawing that its author has made. */
  readonly icon?: unknown
  /** Somebody wants it on. */
  readonly enabled: boolean
  /** An administrator has decided that, and nobody here can change it. */
  readonly locked: boolean
  readonly package: LocalPluginPackage
  /** For projects in which it comes to something else. */
  readonly exceptions: readonly LocalPluginException[]
  readonly connectors: readonly LocalPluginConnector[]
  /** What it brings along and this machine does not run. */
  readonly unsupportedParts: readonly string[]
  readonly starterPrompt: LocalPluginStarter | null
}

export interface LocalPluginList {
  readonly plugins: readonly LocalPlugin[]
  /** Names of the projects whose plugins could not be read. */
  readonly unreadableProjects: readonly string[]
}

/** More of what its author says of a plugin. Whatever is missing is null or empty. */
export interface LocalPluginDetails {
  readonly version: string | null
  readonly author: string | null
  readonly license: string | null
  readonly homepage: string | null
  /** The folder in which it is installed. */
  readonly root: string
  readonly skills: readonly string[]
  readonly commands: readonly string[]
  readonly agents: readonly string[]
  readonly hooks: readonly string[]
}

export interface LocalPluginSwitch extends LocalPluginAddress {
  readonly enabled: boolean
  /** Switches off, in the same step, the plugins that would keep it out of sessions. */
  readonly turnOffCollisions?: boolean
}

export interface LocalPluginSwitched {
  readonly plugin: LocalPlugin
  /** Names of the plugins that went off for it. */
  readonly turnedOff: readonly string[]
}
