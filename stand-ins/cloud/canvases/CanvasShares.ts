import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { CanvasShare, CanvasShareTarget } from "#shared/service/canva.ts"
import type { CloudData } from "../base/CloudData.ts"
import type { StoredChat } from "../chats/StoredChat.ts"
import type { Account } from "../people/Account.ts"
import type { CanvasStore } from "./CanvasStore.ts"

interface StoredShare {
  readonly id: string
  readonly updatedAt: Date
  /** Whose members may read it. */
  readonly organizationId: string
  /** As it was when it was shared. */
  readonly canvas: CanvasRecord
}

/** Copies of documents, which colleagues may read who know their address. */
export class CanvasShares {
  readonly #account: Account
  readonly #store: CanvasStore
  readonly #now: () => number

  constructor(account: Account, store: CanvasStore, now: () => number) {
    this.#account = account
    this.#store = store
    this.#now = now
  }

  /** Puts a copy of the version, as it is now, in the place of the one that was there. */
  share({ chatId, canvasId, canvasVersion }: CanvasShareTarget): { readonly id: string } {
    const canvas = this.#store.find(chatId, canvasId, canvasVersion)
    const { own, owners, person, organization } = this.#account
    const id = this.#find(canvasId)?.id ?? randomUUID()
    const share: StoredShare = {
      id,
      updatedAt: new Date(this.#now()),
      organizationId: organization.id,
      canvas
    }
    own.atOnce(() => {
      owners.write(shareName(id), person.id)
      own.write(shareName(id), share)
      own.write(documentName(canvasId), id)
    })
    return { id }
  }

  unshare({ canvasId }: CanvasShareTarget): void {
    const share = this.#find(canvasId)
    if (share) this.#account.own.remove(shareName(share.id))
  }

  stateOf({ chatId, canvasId, canvasVersion }: CanvasShareTarget): CanvasShare | null {
    const share = this.#find(canvasId)
    if (!share) return null
    const { id, updatedAt, canvas: shared } = share
    const canvas = this.#store.find(chatId, canvasId, canvasVersion)
    const isOutdated =
      shared.version !== canvas.version ||
      shared.contentUpdatedAt.getTime() !== canvas.contentUpdatedAt.getTime()
    return { id, updatedAt, isOutdated }
  }

  /** Whoever may not read it learns no more than whoever has mistyped the address. */
  read(id: string): CanvasRecord {
    const owner = this.#account.owners.read<string | null>(shareName(id), null)
    const data = owner === null ? null : this.#account.ownOf(owner)
    const share = data?.read<StoredShare | null>(shareName(id), null)
    const isColleague = this.#account.organizations.some(
      (organization) => organization.id === share?.organizationId
    )
    if (!data || !share || !isColleague || !hasChat(data, share.canvas.chatId)) throw notHere()
    return toPublic(share)
  }

  #find(canvasId: string): StoredShare | null {
    const { own } = this.#account
    const id = own.read<string | null>(documentName(canvasId), null)
    return id === null ? null : own.read<StoredShare | null>(shareName(id), null)
  }
}

const shareName = (id: string): string => `canvas-share/${id}`
const documentName = (canvasId: string): string => `shared-canvas/${canvasId}`

/** What was shared from a chat goes with it. */
const hasChat = (data: CloudData, id: string): boolean =>
  data.read<readonly StoredChat[]>("chats", []).some((chat) => chat.id === id)

/** Without the conversation that it comes from. */
const toPublic = ({ id, canvas }: StoredShare): CanvasRecord => ({
  ...canvas,
  id,
  chatId: "",
  createdById: null,
  parentId: null,
  parentVersion: null,
  messageId: null,
  messageVersion: null,
  readonly: true
})

const notHere = (): TRPCError =>
  new TRPCError({ code: "NOT_FOUND", message: "There is nothing here." })
