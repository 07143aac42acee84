/*
 * Splits requests by path: attachment paths go to the upload handler, everything else to the tRPC
 * router. Each procedure gets a signal that fires when the request is aborted or when the reader
 * of the response body leaves. That second half works only because the response is wrapped on its
 * way out.
 */
import { fetchRequestHandler } from "@trpc/server/adapters/fetch"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import { handleAttachmentUpload } from "../attachments/handleAttachmentUpload.ts"
import { isCodeAttachmentPath } from "../attachments/uploadPaths.ts"
import type { CodeAttachments, LocalCodeProvider } from "../contract/CodeRequestContext.ts"
import type { ServedCodeRouter } from "../routes/createCodeRouter.ts"
import { abortWhenBodyCancelled } from "./abortWhenBodyCancelled.ts"
import { cloudForwardedHeaders } from "./cloudForwardedHeaders.ts"

export interface EndpointDependencies {
  readonly attachments: CodeAttachments
  readonly localCodeProvider: LocalCodeProvider
  readonly router: ServedCodeRouter
}

/** Answers what the app's own pages ask of coding. */
export async function handleRequest(
  { attachments, localCodeProvider, router }: EndpointDependencies,
  request: Request
): Promise<Response> {
  const { pathname } = new URL(request.url)
  if (isCodeAttachmentPath(pathname)) {
    if (request.method !== "PUT") return methodNotAllowed()
    return handleAttachmentUpload({ body: request.body, pathname, store: attachments })
  }
  // Other methods stop here with 405 and don't reach the router; an unknown path with GET does,
  // and the router answers it with 404.
  if (request.method !== "GET" && request.method !== "POST") return methodNotAllowed()
  const bodyCancelled = new AbortController()
  // The page can go before there is a body to cancel.
  const signal = AbortSignal.any([request.signal, bodyCancelled.signal])
  const response = await fetchRequestHandler({
    endpoint: CODE_TRPC_PATH,
    req: new Request(request, { signal }),
    router,
    createContext: () => ({
      attachments,
      forwardedHeaders: cloudForwardedHeaders(request.headers),
      localCodeProvider,
      signal
    })
  })
  // A stream goes on after the handler has returned, so its procedure learns of a closed page
  // through this wrapper.
  return abortWhenBodyCancelled(response, bodyCancelled)
}

const methodNotAllowed = (): Response => new Response("Method not allowed", { status: 405 })
