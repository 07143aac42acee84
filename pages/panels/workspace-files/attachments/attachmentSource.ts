import { attachmentLocationOf } from "#shared/desktop/links/index.ts"

export type AttachmentReadResult =
  | { readonly _tag: "Bytes"; readonly bytes: Uint8Array<ArrayBuffer> }
  | { readonly _tag: "TooLarge"; readonly limitBytes: number }

/** What a pane can do with one attachment. */
export interface AttachmentSource {
  readonly read: (limitBytes: number, signal: AbortSignal) => Promise<AttachmentReadResult>
  readonly download: (signal: AbortSignal) => Promise<Blob>
}

/** Reads what the service stores, for pages that may not do so themselves. */
export interface RemoteAttachments {
  readonly read: (
    url: URL,
    limitBytes: number,
    signal: AbortSignal
  ) => Promise<AttachmentReadResult>
  readonly download: (url: URL, signal: AbortSignal) => Promise<Blob>
}

/** Where the bytes of an attachment come from. */
export function attachmentSource(url: URL, remote: RemoteAttachments | null): AttachmentSource {
  const location = attachmentLocationOf(url)
  if (location === null) return unreadable("Not a chat attachment URL")
  if (location === "cloud") {
    if (!remote) return unreadable("This app reads no remote chat attachments")
    return {
      read: (limitBytes, signal) => remote.read(url, limitBytes, signal),
      download: (signal) => remote.download(url, signal)
    }
  }
  return {
    read: (limitBytes, signal) => readAttachment(url.href, limitBytes, signal),
    download: async (signal) => (await request(url.href, "GET", signal)).blob()
  }
}

function unreadable(message: string): AttachmentSource {
  const fail = async (): Promise<never> => {
    throw new Error(message)
  }
  return { read: fail, download: fail }
}

/** Reads no more than the limit, whatever length is announced. */
export async function readAttachment(
  href: string,
  limitBytes: number,
  signal: AbortSignal
): Promise<AttachmentReadResult> {
  const tooLarge = { _tag: "TooLarge", limitBytes } as const
  const { headers } = await request(href, "HEAD", signal)
  if (Number(headers.get("content-length")) > limitBytes) return tooLarge
  const { body } = await request(href, "GET", signal)
  const chunks: Uint8Array<ArrayBuffer>[] = []
  let length = 0
  // Leaving the loop cancels the rest.
  for await (const chunk of body ?? []) {
    length += chunk.length
    if (length > limitBytes) return tooLarge
    chunks.push(chunk)
  }
  return { _tag: "Bytes", bytes: new Uint8Array(await new Blob(chunks).arrayBuffer()) }
}

async function request(href: string, method: string, signal: AbortSignal): Promise<Response> {
  // Files of this machine have an origin of their own, which answers only this app.
  const response = await fetch(href, { method, signal, credentials: "include" })
  if (!response.ok) throw new Error(`The attachment was answered with ${response.status}`)
  return response
}
