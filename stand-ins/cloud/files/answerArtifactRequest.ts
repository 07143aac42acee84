/*
 * Serves a fixed table of files by the name at the end of the address. A request first passes the
 * lookup and the method check (404), then the entry's own refusal (413), and then gets headers
 * and, unless it is HEAD, the content.
 */
import type { IncomingMessage, ServerResponse } from "node:http"
import {
  ARTIFACT_FILE_PATH,
  ARTIFACT_FILE_PREFLIGHT_HEADER,
  ARTIFACT_FILE_REFUSAL_HEADER,
  ARTIFACT_FILE_REFUSAL_REASONS,
  ARTIFACT_FILE_SIGNED_HEADER,
  ARTIFACT_FILE_SIZE_LIMIT_HEADER
} from "#shared/records/chat-files/artifactFiles.ts"

interface Artifact {
  readonly mimeType: string
  readonly content: string
  /** Only pages may read it. */
  readonly isSigned?: boolean
  /** What the service says instead of giving it out. */
  readonly refusal?: Readonly<Record<string, string>>
}

/** What answers have made, by name. */
const artifacts: Readonly<Record<string, Artifact>> = {
  "price-list.csv": {
    mimeType: "text/csv",
    content: "Cheese,Per kilo\r\nFjellost,€24.00\r\nBluecap,€28.50\r\nLow Tide,€31.00\r\n"
  },
  "letter-to-customers.md": {
    mimeType: "text/markdown",
    content: "# New prices from June\n\nMilk costs us more, and so our cheese does, too.\n",
    isSigned: true
  },
  "all-orders.zip": {
    mimeType: "application/zip",
    content: "",
    refusal: {
      [ARTIFACT_FILE_REFUSAL_HEADER]: ARTIFACT_FILE_REFUSAL_REASONS.TOO_LARGE,
      [ARTIFACT_FILE_SIZE_LIMIT_HEADER]: String(2 * 1000 ** 3)
    }
  }
}

/** Gives out what answers have made, or says why not. */
export function answerArtifactRequest(
  { method, url = "", headers }: IncomingMessage,
  response: ServerResponse
): void {
  const name = url.slice(ARTIFACT_FILE_PATH.length)
  // Without the own-key check a name such as "constructor" would find what the table inherits from
  // Object.prototype.
  const artifact = Object.hasOwn(artifacts, name) ? artifacts[name] : undefined
  if (!artifact || (method !== "GET" && method !== "HEAD")) {
    response.writeHead(404).end()
    return
  }
  const { mimeType, content, refusal, isSigned = false } = artifact
  if (refusal) {
    response.writeHead(413, refusal).end()
    return
  }
  // The signed mark goes just to requests that announce themselves as a preflight; others get the
  // file without that header.
  const isPreflight = headers[ARTIFACT_FILE_PREFLIGHT_HEADER] === "1"
  // The length must count bytes: the price list has 67 characters but 73 bytes, as each euro sign
  // takes three.
  const bytes = Buffer.from(content)
  response.writeHead(200, {
    "content-type": mimeType,
    "content-length": bytes.length,
    "content-disposition": `attachment; filename*=UTF-8''${encodeURIComponent(name)}`,
    "x-content-type-options": "nosniff",
    ...(isPreflight && isSigned && { [ARTIFACT_FILE_SIGNED_HEADER]: "1" })
  })
  if (method === "HEAD") {
    response.end()
    return
  }
  // In two parts, so that tests can break it off between them.
  response.write(bytes.subarray(0, bytes.length / 2))
  // Both calls cut 36.5 down to 36 for the price list, so 36 bytes go first and 37 follow, with
  // none lost or doubled.
  response.end(bytes.subarray(bytes.length / 2))
}
