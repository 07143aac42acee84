/** `example.com`, `.example.com` and `*.example.com` all mean the host and those below it. */
export function isProxyException(url: string, exceptions: readonly string[]): boolean {
  const { hostname, port } = new URL(url)
  return exceptions.some((exception) => {
    if (exception === "*") return true
    const [, name = "", onlyPort] = /^\*?\.?([^:]*)(?::(\d+))?$/.exec(exception.toLowerCase()) ?? []
    const isHost = name !== "" && (hostname === name || hostname.endsWith(`.${name}`))
    return isHost && (onlyPort === undefined || onlyPort === (port || "443"))
  })
}
