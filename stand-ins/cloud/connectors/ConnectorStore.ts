import type { AuthMethod, IntegrationVisibility } from "#shared/connectors/Connector.ts"
import { toUniqueSlug } from "#shared/connectors/toUniqueSlug.ts"
import { transformer } from "#shared/service/transformer.ts"
import type { StoredOAuthClientInformation } from "@modelcontextprotocol/client"
import { findOne } from "../areas/findOne.ts"
import type { CloudData } from "../CloudData.ts"
import type { Account } from "../people/Account.ts"
import type { OAuthSession } from "./OAuthClient.ts"

export interface StoredCredential {
  readonly name: string
  readonly title: string
  readonly type: "none" | "http" | "oauth2"
  readonly isDefault: boolean
  /** The server has refused it since. */
  readonly isRefused: boolean
  /** When the server last said anything of it. */
  readonly checkedAt?: string
  readonly headers?: Readonly<Record<string, string>>
  readonly oauth?: OAuthSession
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

/** One that somebody can use. */
export interface KnownConnector extends StoredConnector {
  readonly creatorId: string
}

/** A person's connectors in one workspace. */
interface Shelf {
  readonly ownerId: string
  readonly workspaceId: string
  readonly data: CloudData
}

const fileName = "connectors"
/** By the id of somebody else's connector, the person's own credentials. */
const borrowedFileName = "borrowed-connectors"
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
  credentials: [
    { name: "default", title: "default", type: "none", isDefault: true, isRefused: false }
  ]
}

/** What one person can connect in one workspace, with what opens the servers. */
export class ConnectorStore {
  readonly #account: Account
  readonly #own: Shelf

  constructor(account: Account) {
    this.#account = account
    this.#own = {
      ownerId: account.person.id,
      workspaceId: account.workspace.id,
      data: account.here
    }
  }

  /** The person's own, then what others share. */
  all(): readonly KnownConnector[] {
    const known = toKnown(this.#own)
    const credentials = this.#borrowed
    const names = new Set(known.map(({ name }) => name))
    for (const { connector } of this.#shared()) {
      // Addresses name connectors, and each has chosen its name alone.
      const name = names.has(connector.name)
        ? toUniqueSlug(connector.name, "connector", [...names])
        : connector.name
      names.add(name)
      known.push({ ...connector, name, credentials: credentials[connector.id] ?? [] })
    }
    return known
  }

  find(id: string): KnownConnector {
    return findOne(this.all(), (connector) => connector.id === id)
  }

  add(connector: StoredConnector): void {
    write(this.#own, [...read(this.#own), connector])
  }

  remove(id: string): void {
    const shelf = this.#shelfOf(id)
    write(
      shelf,
      read(shelf).filter((connector) => connector.id !== id)
    )
  }

  changeVisibility(id: string, visibility: IntegrationVisibility): void {
    const shelf = this.#shelfOf(id)
    const change = (connector: StoredConnector) =>
      connector.id === id ? { ...connector, visibility } : connector
    write(shelf, read(shelf).map(change))
  }

  /** Refuses when it has been removed meanwhile. */
  changeCredentials(
    id: string,
    change: (credentials: readonly StoredCredential[]) => readonly StoredCredential[]
  ): void {
    const credentials = withDefaults(change(this.find(id).credentials))
    const own = read(this.#own)
    const index = own.findIndex((connector) => connector.id === id)
    if (index < 0) writeFile(this.#own, borrowedFileName, { ...this.#borrowed, [id]: credentials })
    else write(this.#own, own.with(index, { ...own[index]!, credentials }))
  }

  get #borrowed(): Readonly<Record<string, readonly StoredCredential[]>> {
    return readFile(this.#own, borrowedFileName, {})
  }

  #shelfOf(id: string): Shelf {
    if (read(this.#own).some((connector) => connector.id === id)) return this.#own
    return findOne(this.#shared(), ({ connector }) => connector.id === id).shelf
  }

  /** What other people share here, and the person in another workspace. */
  #shared(): readonly { readonly shelf: Shelf; readonly connector: KnownConnector }[] {
    const { colleagues, organization } = this.#account
    const { ownerId, workspaceId } = this.#own
    const shelves = colleagues.flatMap(({ id }) =>
      organization.workspaces.map((workspace) => ({
        ownerId: id,
        workspaceId: workspace.id,
        data: this.#account.ownOf(id).within(workspace.id)
      }))
    )
    return shelves
      .filter((shelf) => shelf.ownerId !== ownerId || shelf.workspaceId !== workspaceId)
      .flatMap((shelf) =>
        toKnown(shelf)
          .filter(
            ({ visibility }) =>
              visibility === "ORG" ||
              (visibility === "WORKSPACE" && shelf.workspaceId === workspaceId)
          )
          .map((connector) => ({ shelf, connector }))
      )
  }
}

function toKnown(shelf: Shelf): KnownConnector[] {
  const know = (connector: StoredConnector) => ({ ...connector, creatorId: shelf.ownerId })
  return read(shelf).map(know)
}

const read = (shelf: Shelf): readonly StoredConnector[] => readFile(shelf, fileName, [harbourMail])

const write = (shelf: Shelf, connectors: readonly StoredConnector[]): void =>
  writeFile(shelf, fileName, connectors)

// Files, for people can download all other things that are kept for them: no secret goes out.

function readFile<Content>({ data }: Shelf, name: string, initial: Content): Content {
  const bytes = data.readBytes(name)
  return bytes ? transformer.parse(Buffer.from(bytes).toString()) : initial
}

const writeFile = ({ data }: Shelf, name: string, content: unknown): void =>
  data.writeBytes(name, Buffer.from(transformer.stringify(content)))

/** One of each type is used when nobody says which. */
const withDefaults = (credentials: readonly StoredCredential[]): readonly StoredCredential[] =>
  credentials.map((credential, index) => {
    const ofType = ({ type }: StoredCredential) => type === credential.type
    const hasDefault = credentials.some((other) => ofType(other) && other.isDefault)
    return hasDefault || credentials.findIndex(ofType) !== index
      ? credential
      : { ...credential, isDefault: true }
  })
