/*
 * Serves the documents of bots from one shared drive, on which a bot's own are told by the owner
 * of their path. Expected failures, such as a missing file or a taken name, come back as a `kind`,
 * while bad names and files that are too large are thrown. Saving is guarded by versions: the
 * caller says which one it started from and gets the stored text back if that is no longer the
 * current one.
 */
import { TRPCError } from "@trpc/server"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import { MAX_UPLOAD_BYTES } from "#shared/service/bots/documents.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { Bots } from "../Bots.ts"
import { folderOfBot, ownerOf } from "../documents/BotDrive.ts"
import { toBody } from "../documents/toBody.ts"
import { pluginViewOf } from "./plugins.ts"

export function documents(bots: Bots): GroupHandlers<BotContract["documents"]> {
  const { clock, drive } = bots
  return {
    list({ botId }) {
      // The chief sees the documents and folders of all, another bot just those it owns. The same
      // test filters both lists.
      const isChief = botId === OSKA_BOT_ID
      const isListed = (path: string): boolean => isChief || ownerOf(path) === botId
      const listed = drive.documents.filter(({ path }) => isListed(path))
      return {
        scope: isChief ? { kind: "all" } : { kind: "kivet", folder: `${folderOfBot(botId)}/` },
        forYou: listed.filter(({ forYou }) => forYou !== null),
        others: listed.filter(({ forYou }) => forYou === null),
        folders: drive.folders.filter(isListed)
      }
    },
    read({ path }) {
      const document = drive.find(path)
      if (!document) return { kind: "missing" }
      const { version, updatedAt } = document
      return {
        kind: "document",
        body: pluginViewOf(bots, path) ?? toBody(path, drive.read(path), version),
        version,
        updatedAt
      }
    },
    save({ path, text, base }) {
      const document = drive.find(path)
      if (!document) return { kind: "missing" }
      // If `base` is "1" and the drive has another version by now, nothing is written. The caller
      // gets the current text and version, from which it can merge and save again.
      if (document.version !== base) {
        const { version, updatedAt } = document
        const stored = new TextDecoder().decode(drive.read(path))
        return { kind: "conflict", current: { text: stored, version, updatedAt } }
      }
      // The view carries the version the drive gave out, which is the `base` for the next save.
      const { version, updatedAt } = drive.write({ path, content: text, updatedAt: clock.now() })
      return { kind: "saved", view: { version, updatedAt } }
    },
    upload({ path, contentBase64, markForYou }) {
      // An upload never replaces a document; changing one is left to `save` with its version
      // check.
      if (drive.has(path)) return { kind: "exists" }
      const content = Buffer.from(contentBase64, "base64")
      // Measured after decoding, since base64 is about a third longer than what it holds: 3 bytes
      // take 4 characters.
      if (content.length > MAX_UPLOAD_BYTES) {
        throw new TRPCError({ code: "PAYLOAD_TOO_LARGE", message: "The file is too large." })
      }
      const now = clock.now()
      // Without the mark, `forYou` is left out of the call altogether and not passed as undefined.
      drive.write({ path, content, updatedAt: now, ...(markForYou && { forYou: byUser(now) }) })
      return { kind: "uploaded" }
    },
    markForYou: ({ paths }) => drive.markForYou(paths, byUser(clock.now())),
    makeFolder({ path }) {
      refuseBadName(path)
      if (drive.has(path)) return { kind: "exists" }
      drive.makeFolder(path)
      return { kind: "created" }
    },
    move({ from, to }) {
      // The new name is tested before anything is looked up, so a bad one throws even if `from` is
      // missing. `from` itself is not tested.
      refuseBadName(to)
      if (!drive.has(from)) return { kind: "missing" }
      if (drive.has(to)) return { kind: "exists" }
      drive.move(from, to)
      return { kind: "moved" }
    },
    // The copy is written as a document of its own, with the present time. The mark of the
    // original is not passed on.
    copy({ from, to }) {
      const document = drive.find(from)
      if (!document) return { kind: "missing" }
      if (drive.has(to)) return { kind: "exists" }
      drive.write({ path: to, content: drive.read(from), updatedAt: clock.now() })
      return { kind: "copied" }
    },
    delete({ path }) {
      if (!drive.find(path)) return { kind: "missing" }
      drive.delete(path)
      return { kind: "deleted" }
    }
  }
}

/**
 * The mark for documents that the user, and no bot, put forward, hence no name and no note.
 */
const byUser = (sharedAt: number) => ({ from: "you", by: null, note: null, sharedAt }) as const

/** Some names are the service's own. */
function refuseBadName(path: string): void {
  // Looks for a whole part of the path, in upper or lower case: "notes/Con" and "con/plan.md" are
  // refused, "icon" and "con.txt" are not.
  if (/(?:^|\/)con(?:\/|$)/i.test(path)) {
    throw new TRPCError({ code: "BAD_REQUEST", message: "Nothing can have that name." })
  }
}
