/** Whoever looks for a slow or failed turn finds it in the cloud by these. */
const FORWARDED = ["traceparent", "tracestate", "baggage", "accept-language"]

/** What goes on to the cloud of a page's request. Cookies and tokens are the transport's. */
export const cloudForwardedHeaders = (headers: Headers): Readonly<Record<string, string>> =>
  Object.fromEntries(
    FORWARDED.flatMap((name) => {
      const value = headers.get(name)
      return value === null ? [] : [[name, value]]
    })
  )
