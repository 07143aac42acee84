/*
 * Answers the app's requests about connectors for one account: adding them, connecting them with a
 * token, a sign-in or nothing, sharing them, and listing their tools. Handlers open a
 * ConnectorStore, check rights and input, ask the server itself where a credential is involved,
 * and only then write. Connectors leave through describe, which adds whether the person has
 * switched them off, and credentials through describeCredential. A sign-in takes two steps:
 * startSignIn returns an address, and the credential is stored later, when SignInPage calls keep.
 */
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import type { AuthMethod, ConsumerType } from "#shared/records/connectors/Connector.ts"
import {
  CREDENTIALS_REJECTED,
  DEFAULT_CREDENTIALS_NAME,
  type CredentialValue
} from "#shared/records/connectors/credentialFields.ts"
import { toTitleCase } from "#shared/records/connectors/toTitleCase.ts"
import { toUniqueSlug } from "#shared/records/connectors/toUniqueSlug.ts"
import type {
  ConnectorPreferences,
  ConnectorsHandlers,
  ConnectorTool,
  DetectedAuthMethod
} from "#shared/service/connectors.ts"
import { withPreferences } from "#shared/service/withPreferences.ts"
import { findOne } from "../base/findOne.ts"
import type { Account } from "../people/Account.ts"
import { permission } from "../people/permission.ts"
import {
  canShareWith,
  ConnectorStore,
  type KnownConnector,
  type KnownCredential,
  type StoredConnector
} from "./ConnectorStore.ts"
import { describeConnector, describeCredential } from "./describeConnector.ts"
import { knockAt, type ServerIdentity } from "./openServer.ts"
import type { SignInPage } from "./SignInPage.ts"
import { openTemplate, templates } from "./templates.ts"
import { verifyServer } from "./verifyServer.ts"
import { unreachable, withConnector } from "./withConnector.ts"

/** Connects one person to outside services, each in the workspace where it was asked for. */
export function connectors(account: Account, signIns: SignInPage): ConnectorsHandlers {
  // Opened anew for each request, so that no store is held on to between requests.
  const open = () => new ConnectorStore(account)
  const preferences = () => account.here.read<ConnectorPreferences>("connector-preferences", {})
  const describe = (connector: KnownConnector) =>
    describeConnector(connector, preferences()[connector.id]?.isEnabled === false)
  // Rights are asked for the organization or workspace that the account is in at the moment.
  const may = (type: "organization" | "workspace", right: string) =>
    permission(account).check({
      subject: { type: "user", id: account.person.id },
      resource: { type, id: account[type].id },
      permission: right
    })
  /** Credentials are shared by those who may share connectors. */
  const mayShare = (scope: ConsumerType): boolean =>
    scope === "User" ||
    (scope === "Org" && may("organization", "share_connector_to_org")) ||
    (scope === "Workspace" && may("workspace", "share_connector_to_workspace"))
  const list = () => open().all().map(describe)
  const add = (
    store: ConnectorStore,
    connector: Omit<StoredConnector, "id" | "name" | "createdAt" | "modifiedAt"> & {
      readonly title: string
    }
  ) => {
    const id = randomUUID()
    const now = new Date().toISOString()
    // Slugs are compared with all the names that the store knows: "Harbour mail" becomes
    // harbour_mail_2 when harbour_mail is taken.
    const names = store.all().map(({ name }) => name)
    const name = toUniqueSlug(connector.title, "connector", names)
    store.add({ id, name, ...connector, createdAt: now, modifiedAt: now })
    // Read back from the store, since describe needs the connector as this person knows it, not as
    // it was stored.
    return describe(store.find(id))
  }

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
    // Looked up by name, unlike the handlers around it, which take an id.
    connectorDetail: (name) => findOne(list(), (connector) => connector.name === name),
    userCredentials: (id) => open().find(id).credentials.map(describeCredential),
    connectorTools: (id) => listTools(open(), id),
    connectorPreferences: preferences,
    updatePreferences(update) {
      // Called for its check alone, so that no preferences are written for a connector that can't
      // be found.
      open().find(update.connectorId)
      account.here.write("connector-preferences", withPreferences(preferences(), update))
    },

    verify: verifyServer,
    async create({ title, description, ...server }) {
      const store = open()
      const { headers, auth_data: client } = server
      const { authMethod: detected } = await verifyServer(server)
      // Null for a server that can't be used, which ends the request before anything is stored.
      const authMethods = authMethodsOf[detected]
      if (!authMethods) {
        throw new TRPCError({ code: "BAD_REQUEST", message: "The server can't be used so" })
      }
      // Headers become a credential only where the server turned out to want them. For an open
      // server or one with a sign-in the list stays empty, and the person connects in a second
      // step. A client given as auth_data is kept for that sign-in.
      return add(store, {
        title,
        ...(description && { description }),
        server: server.server,
        visibility: "PRIVATE",
        authMethods,
        ...(client && { client }),
        credentials:
          detected === "HTTP" && headers ? [{ ...aCredential, type: "http", headers }] : []
      })
    },
    storeIntegrations: () => templates,
    async addStoreIntegration({ integrationId, visibility, title, description, parameters }) {
      const { server, headers } = openTemplate(integrationId, parameters)
      // A template with headers is tried at once and connected from the start. One without is
      // added untried, since connectWithoutAuth knocks at the server later.
      if (headers) await check(server, { headers })
      return add(open(), {
        title,
        ...(description && { description }),
        server,
        templateRef: integrationId,
        visibility,
        authMethods: authMethodsOf[headers ? "HTTP" : "NO_AUTH"]!,
        credentials: headers ? [{ ...aCredential, type: "http", headers }] : []
      })
    },
    remove(id) {
      const store = open()
      const { visibility } = store.find(id)
      // A private connector needs no further right, a GLOBAL one can't be removed at all, and
      // others need the right in the organization.
      const isAllowed =
        visibility === "PRIVATE" ||
        (visibility !== "GLOBAL" && may("organization", "delete_connector"))
      if (!isAllowed) throw new TRPCError({ code: "FORBIDDEN" })
      store.remove(id)
      // Takes the removed id out of the preferences, which would otherwise keep an entry for a
      // connector that is gone.
      const { [id]: _, ...others } = preferences()
      account.here.write("connector-preferences", others)
    },

    async saveCredential({ integrationId, name, title, credentialFields, consumerType }, expected) {
      const store = open()
      const connector = store.find(integrationId)
      const { server, credentials, visibility } = connector
      // Three conditions: there is a server to try the credential on, the connector itself reaches
      // as far as the credential would, and the person may share that far. For consumerType "User"
      // the last one holds by itself.
      if (server === null || !canShareWith(consumerType, visibility) || !mayShare(consumerType)) {
        throw new TRPCError({ code: "FORBIDDEN" })
      }
      const isKnown = credentials.some((credential) => credential.name === name)
      // "new" must not overwrite and "known" must find a credential of the person's own. Without
      // either, the credential is simply put in place.
      if (expected === "new" && isKnown) throw new TRPCError({ code: "CONFLICT" })
      if (expected === "known") findOwn(connector, name)
      const headers = toHeaders(credentialFields)
      // Comes before the store is changed, so a rejected token leaves an earlier credential as it
      // was.
      await check(server, { headers })
      // The spread comes first: it brings isRefused: false, so a new token clears an old refusal,
      // and the lines below it override the default name and title.
      store.putCredential(integrationId, {
        ...aCredential,
        name,
        title,
        type: "http",
        scope: consumerType,
        headers
      })
    },
    deleteCredential(id, name) {
      findOwn(open().find(id), name)
      // Null from the callback removes the credential; renameCredential returns a changed copy
      // instead.
      open().changeCredential(id, name, () => null)
    },
    renameCredential(id, name, title) {
      findOwn(open().find(id), name)
      open().changeCredential(id, name, (credential) => ({ ...credential, title }))
    },
    setDefaultCredential(id, name) {
      const store = open()
      // Uses findOne and not findOwn, because a credential that a colleague shares may be chosen
      // as well.
      const credential = findOne(store.find(id).credentials, (known) => known.name === name)
      store.chooseCredential(id, credential)
    },
    share(id, visibility) {
      const { creatorId, visibility: before } = open().find(id)
      // Looks at both ends of the change. Going from ORG back to PRIVATE needs the organization's
      // right just as sharing to ORG does, while PRIVATE to WORKSPACE needs only the workspace's.
      const isForAll = [before, visibility].includes("ORG")
      const isAllowed = isForAll
        ? may("organization", "share_connector_to_org")
        : may("workspace", "share_connector_to_workspace")
      // The right isn't enough: only the creator changes the visibility, and GLOBAL stays as it
      // is.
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
      // A connector without a server has nobody to ask and is connected right away.
      if (server !== null) await check(server)
      store.putCredential(id, { ...aCredential, type: "none" })
    },
    disconnect: (id) => open().removeCredentials(id),
    async startSignIn({ integrationId, appUrl, credential }) {
      const store = open()
      const { server, client, credentials } = store.find(integrationId)
      if (server === null) throw new TRPCError({ code: "BAD_REQUEST" })
      // The name of the credential to renew, or the default one. It finds the scope that was
      // missing, so that the next sign-in asks for it.
      const { name } = { ...aCredential, ...credential }
      return signIns.begin({
        integrationId,
        server,
        client,
        scope: credentials.find((known) => known.name === name)?.missingScope,
        appUrl,
        // Runs after startSignIn has long returned: when the browser is back and the code has been
        // traded for tokens. If the person refuses or takes more than ten minutes, it never runs
        // and an earlier credential stays. The spreads reset isRefused here too.
        keep: (oauth) =>
          store.putCredential(integrationId, {
            ...aCredential,
            ...credential,
            type: "oauth2",
            oauth
          })
      })
    }
  }
}

/** Others only use what somebody shares. */
const findOwn = ({ credentials }: KnownConnector, name: string): KnownCredential => {
  // An unknown name already fails here; the FORBIDDEN below is for a credential that is known but
  // belongs to a colleague.
  const credential = findOne(credentials, (known) => known.name === name)
  if (!credential.isOwn) throw new TRPCError({ code: "FORBIDDEN" })
  return credential
}

/** Of somebody who has no need for names. */
const aCredential = {
  name: DEFAULT_CREDENTIALS_NAME,
  title: DEFAULT_CREDENTIALS_NAME,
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
  // No server means no tools, which is an answer and not an error.
  if (store.find(id).server === null) return []
  // Goes through withConnector, which picks the credential from the store, so a refused one
  // surfaces here as an error.
  const { tools } = await withConnector(store, id, (client) => client.listTools())
  return tools.map(({ name, title, description, annotations, _meta }) => ({
    name,
    title,
    description,
    annotations,
    visibility: readVisibility(_meta)
  }))
}

/**
 * A tool without _meta, or with no ui in it, gets undefined.
 */
const readVisibility = (
  meta: Readonly<Record<string, unknown>> = {}
): ConnectorTool["visibility"] =>
  (meta["ui"] as Pick<ConnectorTool, "visibility"> | undefined)?.visibility

/** Nothing counts as connected before the server has said so. */
async function check(server: string, identity?: ServerIdentity): Promise<void> {
  // Has three outcomes: "open" passes, "refused" blames the credential, and anything else counts
  // as a server that can't be reached. Callers write to the store only after this has resolved.
  const welcome = await knockAt(server, identity)
  if (welcome === "refused") {
    throw new TRPCError({ code: "BAD_REQUEST", message: CREDENTIALS_REJECTED })
  }
  if (welcome !== "open") throw unreachable()
}

function toHeaders(fields: readonly CredentialValue[]): Readonly<Record<string, string>> {
  // A bearer token "pier-7" becomes Authorization: Bearer pier-7, and a header keeps its own key.
  // Of two fields with the same key the later one wins.
  const headers = fields.map(({ kind, key, value }) => {
    if (kind === "bearer_token") return ["Authorization", `Bearer ${value}`] as const
    if (kind === "header") return [key, value] as const
    throw new TRPCError({ code: "BAD_REQUEST", message: "The server takes no such credential" })
  })
  // Headers throws on names and values that HTTP doesn't allow, such as "码头", and the person sees
  // the same message as for a refused token. Reading the entries back also gives the names in
  // lower case, so "Authorization" is stored as "authorization".
  try {
    // Not all that can be typed can be sent.
    return Object.fromEntries(new Headers(Object.fromEntries(headers)))
  } catch (cause) {
    throw new TRPCError({ code: "BAD_REQUEST", message: CREDENTIALS_REJECTED, cause })
  }
}
