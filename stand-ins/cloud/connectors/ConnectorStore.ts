import type { StoredOAuthClientInformation } from "@modelcontextprotocol/client"
import type {
  AuthMethod,
  ConsumerType,
  IntegrationVisibility
} from "#shared/records/connectors/Connector.ts"
import { toUniqueSlug } from "#shared/records/connectors/toUniqueSlug.ts"
import { transformer } from "#shared/service/transformer.ts"
import type { CloudData } from "../base/CloudData.ts"
import { findOne } from "../base/findOne.ts"
import type { Account } from "../people/Account.ts"
import type { OAuthSession } from "./OAuthClient.ts"

export interface StoredCredential {
  readonly name: string
  readonly title: string
  readonly type: "none" | "http" | "oauth2"
  /** Who uses it: its owner alone when absent. */
  readonly scope?: ConsumerType
  /** The server has refused it since. */
  readonly isRefused: boolean
  /** When the server last said anything of it. */
  readonly checkedAt?: string
  readonly headers?: Readonly<Record<string, string>>
  readonly oauth?: OAuthSession
  /** What the person has to agree to at the next sign-in: the server wanted more than it was given. */
  readonly missingScope?: string
}

export interface StoredConnector {
  readonly id: string
  readonly name: string
  readonly title?: string
  readonly description?: string
  /** Null for what the service brings along. */
  readonly server: string | null
  /** The template of the store that it was made from. */
  readonly templateRef?: string
  readonly visibility: IntegrationVisibility
  readonly createdAt: string
  readonly modifiedAt: string
  readonly authMethods: readonly AuthMethod[]
  /** As which the server's sign-in knows us already. */
  readonly client?: StoredOAuthClientInformation
  readonly credentials: readonly StoredCredential[]
}

/** One that somebody can use, with an own credential or one that others share. */
export interface KnownCredential extends StoredCredential {
  readonly scope: ConsumerType
  readonly isOwn: boolean
  /** Of its type, the one that is used for this person. */
  readonly isDefault: boolean
}

/** One that somebody can use. */
export interface KnownConnector extends Omit<StoredConnector, "credentials"> {
  readonly creatorId: string
  readonly credentials: readonly KnownCredential[]
}

/** What a person keeps in one workspace. */
interface Shelf {
  readonly ownerId: string
  readonly workspaceId: string
  readonly data: CloudData
  readonly connectors: readonly StoredConnector[]
  readonly borrowed: Borrowed
}

/** By the id of somebody else's connector, the person's own credentials. */
type Borrowed = Readonly<Record<string, readonly StoredCredential[]>>

/** A credential where its owner keeps it. */
interface CredentialPlace {
  readonly shelf: Shelf
  readonly credential: StoredCredential
}

const fileName = "connectors"
const borrowedFileName = "borrowed-connectors"
/** By the connector's id and the type, the name of the credential that the person wants used. */
const choicesFileName = "chosen-credentials"
type Choices = Readonly<Record<string, Readonly<Record<string, string>>>>
const firstMoment = "2026-10-01T08:00:00.000Z"

const harbourMail: StoredConnector = {
  id: "c0ec7ed0-0000-4000-8000-000000000001",
  name: "harbour_mail",
  description: "Reads and writes letters",
  server: null,
  visibility: "GLOBAL",
  createdAt: firstMoment,
  modifiedAt: firstMoment,
  authMethods: [{ method_type: "none" }],
  credentials: [{ name: "default", title: "default", type: "none", isRefused: false }]
}

/** What one person can connect in one workspace, with what opens the servers. */
export class ConnectorStore {
  readonly #account: Account

  constructor(account: Account) {
    this.#account = account
  }

  /** The person's own, then what others share. */
  all(): readonly KnownConnector[] {
    const [own, ...others] = this.#openShelves()
    const credentials = findCredentials([own, ...others])
    const choices = this.#choices
    const names = new Set<string>()
    const toKnown = (connector: StoredConnector, { ownerId }: Shelf): KnownConnector => {
      const places = [...(credentials.get(connector.id) ?? [])]
      const usable = places.map(([name, place]) => toUsable(name, place, own))
      return {
        ...connector,
        // Addresses name connectors, and each person has chosen a name alone.
        name: toFreeName(connector.name, names),
        creatorId: ownerId,
        credentials: withDefaults(usable, choices[connector.id])
      }
    }
    return [own, ...others].flatMap((shelf) =>
      shelf.connectors
        .filter(({ visibility }) => shelf === own || isFoundIn(own.workspaceId, shelf, visibility))
        .map((connector) => toKnown(connector, shelf))
    )
  }

  find(id: string): KnownConnector {
    return findOne(this.all(), (connector) => connector.id === id)
  }

  add(connector: StoredConnector): void {
    const [own] = this.#openShelves()
    writeConnectors(own, [...own.connectors, connector])
  }

  remove(id: string): void {
    const shelf = this.#shelfOf(id)
    writeConnectors(
      shelf,
      shelf.connectors.filter((connector) => connector.id !== id)
    )
  }

  changeVisibility(id: string, visibility: IntegrationVisibility): void {
    const shelf = this.#shelfOf(id)
    const change = (connector: StoredConnector) =>
      connector.id === id ? { ...connector, visibility } : connector
    writeConnectors(shelf, shelf.connectors.map(change))
    // Whoever finds the connector again later has to be given its credentials anew.
    for (const other of this.#openShelves()) {
      const credentials = credentialsOn(other, id)
      if (credentials.every(({ scope }) => canShareWith(scope, visibility))) continue
      const narrow = ({ scope = "User", ...credential }: StoredCredential): StoredCredential =>
        canShareWith(scope, visibility) ? { ...credential, scope } : credential
      writeCredentials(other, id, credentials.map(narrow))
    }
  }

  /** Adds one of the person's own, or takes the place of the one with its name. */
  putCredential(id: string, credential: StoredCredential): void {
    this.find(id)
    const [own] = this.#openShelves()
    const credentials = credentialsOn(own, id)
    const index = credentials.findIndex(({ name }) => name === credential.name)
    writeCredentials(
      own,
      id,
      index < 0 ? [...credentials, credential] : credentials.with(index, credential)
    )
  }

  /**
   * Changes a credential where its owner keeps it; null takes it away. Nothing happens to one that has
   * gone meanwhile.
   */
  changeCredential(
    id: string,
    name: string,
    change: (credential: StoredCredential) => StoredCredential | null
  ): void {
    const place = findCredentials(this.#openShelves()).get(id)?.get(name)
    if (!place) return
    const changed = credentialsOn(place.shelf, id).flatMap((credential) => {
      if (credential !== place.credential) return [credential]
      const after = change(credential)
      return after ? [{ ...after, name: credential.name }] : []
    })
    writeCredentials(place.shelf, id, changed)
  }

  /** Only the person's own: others may need what they share. */
  removeCredentials(id: string): void {
    this.find(id)
    writeCredentials(this.#openShelves()[0], id, [])
  }

  /** Uses a credential whenever this person needs one of its type. */
  chooseCredential(id: string, { name, type }: StoredCredential): void {
    const choices = { ...this.#choices, [id]: { ...this.#choices[id], [type]: name } }
    writeFile(this.#account.here, choicesFileName, choices)
  }

  get #choices(): Choices {
    return readFile<Choices>(this.#account.here, choicesFileName, {})
  }

  #shelfOf(id: string): Shelf {
    const has = ({ connectors }: Shelf) => connectors.some((connector) => connector.id === id)
    return findOne(this.#openShelves(), has)
  }

  /** The person's own comes first, then those of everybody in the organization. */
  #openShelves(): readonly [Shelf, ...Shelf[]] {
    const { person, workspace, here, colleagues, organization } = this.#account
    const others = colleagues.flatMap(({ id }) =>
      organization.workspaces
        .filter((other) => id !== person.id || other.id !== workspace.id)
        .map((other) => openShelf(id, other.id, this.#account.ownOf(id).within(other.id)))
    )
    return [openShelf(person.id, workspace.id, here), ...others]
  }
}

/** Whether a credential with that scope reaches no more people than its connector. */
export const canShareWith = (
  scope: ConsumerType = "User",
  visibility: IntegrationVisibility
): boolean =>
  scope === "User" ||
  (visibility === "WORKSPACE" ? scope === "Workspace" : visibility !== "PRIVATE")

const isFoundIn = (workspaceId: string, shelf: Shelf, visibility: IntegrationVisibility): boolean =>
  visibility === "ORG" || (visibility === "WORKSPACE" && shelf.workspaceId === workspaceId)

/** By connector, what the owner of the first shelf can use, by the names that it has for that person. */
function findCredentials([own, ...others]: readonly [Shelf, ...Shelf[]]) {
  const found = new Map<string, Map<string, CredentialPlace>>()
  const add = (shelf: Shelf, id: string, credentials: readonly StoredCredential[]) => {
    for (const credential of credentials) {
      const isUsable =
        shelf === own ||
        credential.scope === "Org" ||
        (credential.scope === "Workspace" && shelf.workspaceId === own.workspaceId)
      if (!isUsable) continue
      const known = found.get(id) ?? new Map<string, CredentialPlace>()
      found.set(
        id,
        known.set(toFreeName(credential.name, new Set(known.keys())), { shelf, credential })
      )
    }
  }
  for (const shelf of [own, ...others]) {
    for (const { id, credentials } of shelf.connectors) add(shelf, id, credentials)
    for (const [id, credentials] of Object.entries(shelf.borrowed)) add(shelf, id, credentials)
  }
  return found
}

type UsableCredential = Omit<KnownCredential, "isDefault">

const toUsable = (
  name: string,
  { shelf, credential }: CredentialPlace,
  own: Shelf
): UsableCredential => ({
  ...credential,
  name,
  scope: credential.scope ?? "User",
  isOwn: shelf === own
})

/** One of each type is used when nobody says which: the person's choice, or the first. */
const withDefaults = (
  credentials: readonly UsableCredential[],
  chosen: Choices[string] = {}
): readonly KnownCredential[] =>
  credentials.map((credential) => {
    const ofType = credentials.filter(({ type }) => type === credential.type)
    const inUse = ofType.find(({ name, type }) => name === chosen[type]) ?? ofType[0]
    return { ...credential, isDefault: credential === inUse }
  })

function toFreeName(name: string, taken: Set<string>): string {
  const free = taken.has(name) ? toUniqueSlug(name, "connector", [...taken]) : name
  taken.add(free)
  return free
}

const openShelf = (ownerId: string, workspaceId: string, data: CloudData): Shelf => ({
  ownerId,
  workspaceId,
  data,
  connectors: readFile(data, fileName, [harbourMail]),
  borrowed: readFile(data, borrowedFileName, {})
})

const credentialsOn = ({ connectors, borrowed }: Shelf, id: string): readonly StoredCredential[] =>
  connectors.find((connector) => connector.id === id)?.credentials ?? borrowed[id] ?? []

const writeConnectors = ({ data }: Shelf, connectors: readonly StoredConnector[]): void =>
  writeFile(data, fileName, connectors)

function writeCredentials(
  shelf: Shelf,
  id: string,
  credentials: readonly StoredCredential[]
): void {
  const { connectors, borrowed, data } = shelf
  const index = connectors.findIndex((connector) => connector.id === id)
  if (index < 0) writeFile(data, borrowedFileName, { ...borrowed, [id]: credentials })
  else writeConnectors(shelf, connectors.with(index, { ...connectors[index]!, credentials }))
}

// Files, for people can download all other things that are kept for them: no secret goes out.

function readFile<Content>(data: CloudData, name: string, initial: Content): Content {
  const bytes = data.readBytes(name)
  return bytes ? transformer.parse(Buffer.from(bytes).toString()) : initial
}

const writeFile = (data: CloudData, name: string, content: unknown): void =>
  data.writeBytes(name, Buffer.from(transformer.stringify(content)))
