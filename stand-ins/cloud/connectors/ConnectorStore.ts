import type { AuthMethod, IntegrationVisibility } from "#shared/connectors/Connector.ts"
import { transformer } from "#shared/service/transformer.ts"
import type { StoredOAuthClientInformation } from "@modelcontextprotocol/client"
import { findOne } from "../areas/findOne.ts"
import type { CloudData } from "../CloudData.ts"
import type { OAuthSession } from "./OAuthClient.ts"

export interface StoredCredential {
  readonly name: string
  readonly title: string
  readonly type: "none" | "http" | "oauth2"
  readonly isDefault: boolean
  /** The server has refused it since. */
  readonly isRefused: boolean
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
  readonly visibility: IntegrationVisibility
  readonly createdAt: string
  readonly modifiedAt: string
  readonly authMethods: readonly AuthMethod[]
  /** As which the server's sign-in knows us already. */
  readonly client?: StoredOAuthClientInformation
  readonly credentials: readonly StoredCredential[]
}

const fileName = "connectors"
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

/** The connectors of one person in one workspace, with what opens their servers. */
export class ConnectorStore {
  readonly #data: CloudData

  constructor(data: CloudData) {
    this.#data = data
  }

  all(): readonly StoredConnector[] {
    // A file, for people can download all other things that are kept for them: no secret goes out.
    const bytes = this.#data.readBytes(fileName)
    return bytes ? transformer.parse(Buffer.from(bytes).toString()) : [harbourMail]
  }

  find(id: string): StoredConnector {
    return findOne(this.all(), (connector) => connector.id === id)
  }

  add(connector: StoredConnector): void {
    this.#write([...this.all(), connector])
  }

  remove(id: string): void {
    this.#write(this.all().filter((connector) => connector.id !== id))
  }

  /** Refuses when it has been removed meanwhile. */
  changeCredentials(
    id: string,
    change: (credentials: readonly StoredCredential[]) => readonly StoredCredential[]
  ): void {
    const all = this.all()
    const connector = findOne(all, (other) => other.id === id)
    const credentials = withDefaults(change(connector.credentials))
    this.#write(all.with(all.indexOf(connector), { ...connector, credentials }))
  }

  #write(connectors: readonly StoredConnector[]): void {
    this.#data.writeBytes(fileName, Buffer.from(transformer.stringify(connectors)))
  }
}

/** One of each type is used when nobody says which. */
const withDefaults = (credentials: readonly StoredCredential[]): readonly StoredCredential[] =>
  credentials.map((credential, index) => {
    const ofType = ({ type }: StoredCredential) => type === credential.type
    const hasDefault = credentials.some((other) => ofType(other) && other.isDefault)
    return hasDefault || credentials.findIndex(ofType) !== index
      ? credential
      : { ...credential, isDefault: true }
  })
