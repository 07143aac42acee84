/*
 * Builds what a debug view shows of a chat: the request as the model would have received it, the
 * configuration and a snapshot of files. The function takes the account and the chats once and
 * returns a handler that checks permission at each call. Parts of the answer appear with time,
 * measured from the chat's last change, so a caller has to ask again to get them all.
 */
import { TRPCError } from "@trpc/server"
import type { ChatDebugData } from "#shared/service/chat.ts"
import type { Chats } from "../chats/Chats.ts"
import type { Account } from "../people/Account.ts"
import { client } from "./client.ts"

/** After the last change of a chat. */
const requestDelayMs = 2000
/**
 * Later than the request, so from 2000 ms up to 4000 ms an answer has the request but no files.
 * Both limits count as reached at the exact millisecond.
 */
const filesDelayMs = 4000

const instructions = `You are Oska, an assistant.

# How to answer
Say what matters first. Use short sentences.

# Tools
Search the web for what may have changed.`

const tools = [
  { name: "web_search", description: "Searches the web", parameters: { query: "string" } },
  { name: "open_url", description: "Reads a page", parameters: { url: "string" } }
]

/** What stands behind a chat, for those who may look there. */
export function chatDebug(account: Account, chats: Chats, now: () => number) {
  // The role counts only in the organization the account is in now. An admin also needs the
  // setting from client.env, a maker does not.
  const maySee = (): boolean => {
    const { person, organization } = account
    const isAdmin = person.roles[organization.id] === "admin"
    return person.isMaker === true || (isAdmin && client.env().ENABLE_DEBUG_FOR_ADMINS)
  }
  return (chatId: string): ChatDebugData => {
    // Checked before the chat is looked up, so a refused caller gets the same answer whether or
    // not the chat exists.
    if (!maySee()) throw new TRPCError({ code: "FORBIDDEN" })
    const { updatedAt } = chats.find(chatId)
    const { items } = chats.openToRead(chatId).whole()
    // Any change of the chat sets this back to zero and hides both delayed parts again.
    const age = now() - updatedAt.getTime()
    // Keeps everything up to and including the last user message, since the answer after it was
    // not part of the request. With user, assistant, user, assistant the last index is 2, and
    // three items stay. With no user message the index is -1, the slice is empty, and only the
    // system message is sent.
    const asked = items.slice(0, items.findLastIndex(({ role }) => role === "user") + 1)
    return {
      requestCapture:
        age < requestDelayMs
          ? null
          : {
              model: "stand-in-1",
              temperature: 0.7,
              messages: [
                { role: "system", content: instructions },
                ...asked.map(({ role, content }) => ({ role, content }))
              ],
              tools
            },
      configuration: { model: "stand-in-1", region: "north", answersByScript: true },
      ...(age >= filesDelayMs && {
        harnessFilesystemDebug: [
          {
            mountpoint: "/workspace",
            snapshot: { "/notes/plan.md": {}, "/readme.txt": {} },
            limits: { truncated: false }
          }
        ]
      })
    }
  }
}
