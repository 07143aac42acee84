/*
 * Answers a GET for a knowledge file with its newest text as a plain-text download, and other
 * methods or unknown paths with 404.
 */
import type { IncomingMessage, ServerResponse } from "node:http"
import { KNOWLEDGE_FILE_PATH } from "#shared/records/knowledge/paths.ts"
import type { CloudData } from "../base/CloudData.ts"
import { KnowledgeStore } from "./KnowledgeStore.ts"

/** Gives out a file of the asker's knowledge as it is. */
export function answerKnowledgeFile(
  { method, url = "" }: IncomingMessage,
  response: ServerResponse,
  own: CloudData
): void {
  const store = new KnowledgeStore(own, Date.now)
  const [address = ""] = url.slice(KNOWLEDGE_FILE_PATH.length).split("?")
  // Encodes the known paths instead of decoding the address, so a slash within a name stays `%2F`
  // and is not mistaken for a separator.
  const file = store.files().find(({ path }) => path.map(encodeURIComponent).join("/") === address)
  if (!file || method !== "GET") {
    response.writeHead(404).end()
    return
  }
  response
    .writeHead(200, {
      "content-type": "text/plain; charset=utf-8",
      "content-disposition": "attachment",
      "x-content-type-options": "nosniff"
    })
    .end(store.versionsOf(file)[0]?.content)
}
