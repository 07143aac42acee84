/*
 * Answers the service calls that the sharing examples need from memory. People come from the fixed
 * list `somebody`. The chat's share is held in the `share` parameter, which `put` replaces, so a
 * later "chatShare.get" sees what was created or toggled before.
 */
import type { ChatShare, ChatShareSwitch } from "#shared/service/chatShare.ts"
import type { Principal } from "#shared/service/principals.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"

/**
 * The ids are those used in `someShares`, so each example share finds its name here. The last name
 * holds 105 letters without a space, to show how rows cut off long text.
 */
export const somebody: readonly Principal[] = [
  { id: "nora", kind: "user", name: "Nora Lindqvist" },
  { id: "idris", kind: "user", name: "Idris Okafor" },
  { id: "crew", kind: "group", name: "Harbour crew" },
  { id: "export", kind: "service_account", name: "Night export" },
  { id: "long", kind: "user", name: `Ada ${"Donaudampfschifffahrt".repeat(5)}` }
]

interface SharingService {
  readonly share?: ChatShare
  /** Shares nothing. */
  readonly refuses?: boolean
}

/** A service with people, and a chat that can be published. Gives the calls, in their order. */
export function answerSharing({
  share = { exists: false },
  refuses = false
}: SharingService = {}): readonly string[] {
  // Behind both creating and toggling. When it refuses it throws before `share` is replaced, so
  // the former state remains.
  const put = (id: string, isPublic: boolean) => {
    if (refuses) throw new Error("Refused")
    const copy = { id, visibility: isPublic ? "public" : "private" } as const
    share = { exists: true, copy }
    return copy
  }
  // Keyed by the name of the call. A principal is looked up by id alone, and a search matches any
  // part of the name in either case: "NIGHT" finds "Night export".
  return answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "settings.get": () => ({ customLogo: { value: null } }),
    "principals.get": ({ id }: Principal) => somebody.find((principal) => principal.id === id),
    "principals.search": ({ query }: { query: string }) =>
      somebody.filter(({ name }) => name.toLowerCase().includes(query.toLowerCase())),
    "chatShare.get": () => share,
    "chatShare.create": () => put("copy", true),
    "chatShare.toggle": ({ copyId, enabled }: ChatShareSwitch) => put(copyId, enabled)
  })
}
