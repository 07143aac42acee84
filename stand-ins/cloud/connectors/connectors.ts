import type { AuthMethod } from "#shared/connectors/Connector.ts"
import {
  CREDENTIALS_REJECTED,
  DEFAULT_CREDENTIALS_NAME,
  type CredentialValue
} from "#shared/connectors/credentialFields.ts"
import { toTitleCase } from "#shared/connectors/toTitleCase.ts"
import { toUniqueSlug } from "#shared/connectors/toUniqueSlug.ts"
import { withPreferences } from "#shared/connectors/withPreferences.ts"
import type {
  ConnectorPreferences,
  ConnectorsHandlers,
  ConnectorTool,
  DetectedAuthMethod
} from "#shared/service/connectors.ts"
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import { findOne } from "../areas/findOne.ts"
import { permission } from "../areas/permission.ts"
import type { Account } from "../people/Account.ts"
import {
  ConnectorStore,
  type KnownConnector,
  type StoredConnector,
  type StoredCredential
} from "./ConnectorStore.ts"
import { credentialInUse, describeConnector, describeCredential } from "./describeConnector.ts"
import { detectAuthMethod } from "./detectAuthMethod.ts"
import { OAuthClient } from "./OAuthClient.ts"
import { isRefusal, knockAt, openServer, type ServerIdentity } from "./openServer.ts"
import type { SignInPage } from "./SignInPage.ts"
import { openTemplate, templates } from "./templates.ts"

/** Connects one person to outside services, each in the workspace where it was asked for. */
export function connectors(account: Account, signIns: SignInPage): ConnectorsHandlers {
  const open = () => new ConnectorStore(account)
  const preferences = () => account.here.read<ConnectorPreferences>("connector-preferences", {})
  const describe = (connector: KnownConnector) =>
    describeConnector(connector, preferences()[connector.id]?.isEnabled === false)
  const may = (type: "organization" | "workspace", right: string) =>
    permission(account).check({
      subject: { type: "user", id: account.person.id },
      resource: { type, id: account[type].id },
      permission: right
    })
  const list = () => open().all().map(describe)

  return {
    list,
    connectorIntegrations: () =>
      list()
        .filter(({ computedInfo }) => computedInfo.canCallConnector && !computedInfo.blockedBy)
        .map(({ id, name, title, icon_url }) => ({
          id,
          dbName: name,
          displayName: title ?? toTitleCase(name),
          iconUrl: icon_url ?? null
        })),
    connectorDetail: (name) => findOne(list(), (connector) => connector.name === name),
    userCredentials: (id) => open().find(id).credentials.map(describeCredential),
    connectorTools: (id) => listTools(open(), id),
    connectorPreferences: preferences,
    updatePreferences(update) {
      open().find(update.connectorId)
      account.here.write("connector-preferences", withPreferences(preferences(), update))
    },

    verify: detectAuthMethod,
    async create({ title, description, ...server }) {
      const store = open()
      const { headers, auth_data: client } = server
      const detected = await detectAuthMethod(server)
      const authMethods = authMethodsOf[detected]
      if (!authMethods) {
        throw new TRPCError({ code: "BAD_REQUEST", message: "The server can't be used so" })
      }
      const now = new Date().toISOString()
      const names = store.all().map(({ name }) => name)
      const connector: StoredConnector = {
        id: randomUUID(),
        name: toUniqueSlug(title, "connector", names),
        title,
        ...(description && { description }),
        server: server.server,
        visibility: "PRIVATE",
        createdAt: now,
        modifiedAt: now,
        authMethods,
        ...(client && { client }),
        credentials:
          detected === "HTTP" && headers
            ? [{ ...aCredential, type: "http", headers, isDefault: true }]
            : []
      }
      store.add(connector)
      return describe(store.find(connector.id))
    },
    storeIntegrations: () => templates,
    async addStoreIntegration({ integrationId, visibility, title, description, parameters }) {
      const { server, headers } = openTemplate(integrationId, parameters)
      if (headers) await check(server, { headers })
      const store = open()
      const now = new Date().toISOString()
      const names = store.all().map(({ name }) => name)
      const connector: KnownConnector = {
        id: randomUUID(),
        creatorId: account.person.id,
        name: toUniqueSlug(title, "connector", names),
        title,
        ...(description && { description }),
        server,
        templateRef: integrationId,
        visibility,
        createdAt: now,
        modifiedAt: now,
        authMethods: authMethodsOf[headers ? "HTTP" : "NO_AUTH"]!,
        credentials: headers ? [{ ...aCredential, type: "http", headers, isDefault: true }] : []
      }
      store.add(connector)
      return describe(connector)
    },
    remove(id) {
      const store = open()
      const { visibility } = store.find(id)
      const isAllowed =
        visibility === "PRIVATE" ||
        (visibility !== "GLOBAL" && may("organization", "delete_connector"))
      if (!isAllowed) throw new TRPCError({ code: "FORBIDDEN" })
      store.remove(id)
      const { [id]: _, ...others } = preferences()
      account.here.write("connector-preferences", others)
    },

    async saveCredential({ integrationId, name, title, credentialFields, consumerType }, expected) {
      const store = open()
      const { server, credentials } = store.find(integrationId)
      // A credential reaches no more people than its connector, and these are their owner's alone.
      if (consumerType !== "User" || server === null) throw new TRPCError({ code: "FORBIDDEN" })
      const isKnown = credentials.some((credential) => credential.name === name)
      if (expected === "new" && isKnown) throw new TRPCError({ code: "CONFLICT" })
      if (expected === "known" && !isKnown) throw new TRPCError({ code: "NOT_FOUND" })
      const headers = toHeaders(credentialFields)
      await check(server, { headers })
      store.changeCredentials(integrationId, (all) =>
        putCredential(all, { ...aCredential, name, title, type: "http", headers })
      )
    },
    deleteCredential(id, name) {
      findOne(open().find(id).credentials, (credential) => credential.name === name)
      open().changeCredentials(id, (all) => all.filter((credential) => credential.name !== name))
    },
    renameCredential(id, name, title) {
      findOne(open().find(id).credentials, (credential) => credential.name === name)
      open().changeCredentials(id, (all) =>
        all.map((credential) => (credential.name === name ? { ...credential, title } : credential))
      )
    },
    setDefaultCredential(id, name) {
      const { type } = findOne(open().find(id).credentials, (other) => other.name === name)
      open().changeCredentials(id, (all) =>
        all.map((credential) =>
          credential.type === type
            ? { ...credential, isDefault: credential.name === name }
            : credential
        )
      )
    },
    share(id, visibility) {
      const { creatorId, visibility: before } = open().find(id)
      const isForAll = [before, visibility].includes("ORG")
      const isAllowed = isForAll
        ? may("organization", "share_connector_to_org")
        : may("workspace", "share_connector_to_workspace")
      if (!isAllowed || before === "GLOBAL" || creatorId !== account.person.id) {
        throw new TRPCError({ code: "FORBIDDEN" })
      }
      open().changeVisibility(id, visibility)
    },
    async connectWithoutAuth(id) {
      const store = open()
      const { server, authMethods } = store.find(id)
      if (!authMethods.some(({ method_type }) => method_type === "none")) {
        throw new TRPCError({ code: "BAD_REQUEST", message: "It needs a credential" })
      }
      if (server !== null) await check(server)
      store.changeCredentials(id, (all) => putCredential(all, { ...aCredential, type: "none" }))
    },
    disconnect: (id) => open().changeCredentials(id, () => []),
    async startSignIn({ integrationId, appUrl, credential }) {
      const store = open()
      const { server, client } = store.find(integrationId)
      if (server === null) throw new TRPCError({ code: "BAD_REQUEST" })
      return signIns.begin({
        integrationId,
        server,
        client,
        appUrl,
        keep: (oauth) =>
          store.changeCredentials(integrationId, (all) =>
            putCredential(all, { ...aCredential, ...credential, type: "oauth2", oauth })
          )
      })
    }
  }
}

/** Of somebody who has no need for names. */
const aCredential = {
  name: DEFAULT_CREDENTIALS_NAME,
  title: DEFAULT_CREDENTIALS_NAME,
  isDefault: false,
  isRefused: false
}

const oauthMethods: readonly AuthMethod[] = [{ method_type: "oauth2" }]

/** What can be done with a server; nothing with one that refuses us, or is none. */
const authMethodsOf: Readonly<Record<DetectedAuthMethod, readonly AuthMethod[] | null>> = {
  NO_AUTH: [{ method_type: "none" }],
  HTTP: [{ method_type: "bearer" }],
  OAUTH2: oauthMethods,
  OAUTH2_CLIENT_INFO_REQUIRED: null,
  INVALID_HTTP: null,
  INVALID: null
}

async function listTools(store: ConnectorStore, id: string): Promise<ConnectorTool[]> {
  const connector = store.find(id)
  const credential = credentialInUse(connector)
  if (connector.server === null) return []
  if (!credential) throw new TRPCError({ code: "PRECONDITION_FAILED", message: "Not connected" })
  const update = (change: Partial<StoredCredential>) =>
    store.changeCredentials(id, (all) =>
      all.map((other) => (other.name === credential.name ? { ...other, ...change } : other))
    )
  try {
    const client = await openServer(connector.server, toIdentity(credential, update))
    try {
      const { tools } = await client.listTools()
      update({ isRefused: false, checkedAt: new Date().toISOString() })
      return tools.map(({ name, title, description, annotations, _meta }) => ({
        name,
        title,
        description,
        annotations,
        visibility: readVisibility(_meta)
      }))
    } finally {
      await client.close()
    }
  } catch (cause) {
    if (!(await isRefusal(cause))) throw unreachable(cause)
    update({ isRefused: true, checkedAt: new Date().toISOString() })
    throw new TRPCError({ code: "PRECONDITION_FAILED", message: CREDENTIALS_REJECTED, cause })
  }
}

const readVisibility = (
  meta: Readonly<Record<string, unknown>> = {}
): ConnectorTool["visibility"] =>
  (meta["ui"] as Pick<ConnectorTool, "visibility"> | undefined)?.visibility

function toIdentity(
  { headers, oauth }: StoredCredential,
  update: (change: Partial<StoredCredential>) => void
): ServerIdentity {
  return {
    ...(headers && { headers }),
    ...(oauth && { authProvider: new OAuthClient(oauth, (session) => update({ oauth: session })) })
  }
}

/** Nothing counts as connected before the server has said so. */
async function check(server: string, identity?: ServerIdentity): Promise<void> {
  const welcome = await knockAt(server, identity)
  if (welcome === "no server") throw unreachable()
  if (welcome === "refused") {
    throw new TRPCError({ code: "BAD_REQUEST", message: CREDENTIALS_REJECTED })
  }
}

const unreachable = (cause?: unknown): TRPCError =>
  new TRPCError({ code: "BAD_GATEWAY", message: "The connector's server doesn't answer", cause })

/** In the place of one with the same name. What is used stays in use. */
const putCredential = (
  credentials: readonly StoredCredential[],
  credential: StoredCredential
): readonly StoredCredential[] => {
  const index = credentials.findIndex(({ name }) => name === credential.name)
  if (index < 0) return [...credentials, credential]
  return credentials.with(index, { ...credential, isDefault: credentials[index]!.isDefault })
}

function toHeaders(fields: readonly CredentialValue[]): Readonly<Record<string, string>> {
  const headers = fields.map(({ kind, key, value }) => {
    if (kind === "bearer_token") return ["Authorization", `Bearer ${value}`] as const
    if (kind === "header") return [key, value] as const
    throw new TRPCError({ code: "BAD_REQUEST", message: "The server takes no such credential" })
  })
  try {
    // Not all that can be typed can be sent.
    return Object.fromEntries(new Headers(Object.fromEntries(headers)))
  } catch (cause) {
    throw new TRPCError({ code: "BAD_REQUEST", message: CREDENTIALS_REJECTED, cause })
  }
}
