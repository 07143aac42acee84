import type { CustomFetch } from "openid-client"
import type { Fetch } from "../../service-client/withHeadersDeadline.ts"

/** Lets the client for issuers go out as the app does, under the app's own name. */
export const toOidcFetch =
  (fetch: Fetch): CustomFetch =>
  (url, { body, headers, method, redirect, signal }) => {
    const { "user-agent": _ownName, ...rest } = headers
    return fetch(url, {
      method,
      redirect,
      headers: rest,
      ...(signal && { signal }),
      ...(body != null && {
        body: body instanceof Uint8Array ? new Blob([Uint8Array.from(body)]) : (body as string)
      })
    })
  }
