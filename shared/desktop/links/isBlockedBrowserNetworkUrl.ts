/** Where clouds tell their machines secrets. */
const metadataHosts = new Set([
  "metadata.google.internal",
  "metadata.goog",
  "instance-data",
  "instance-data.ec2.internal",
  "100.100.100.200",
  "[::ffff:6464:64c8]",
  "[fd00:ec2::254]"
])

/** Whether the app's browser must never go there: to link-local addresses and those of cloud metadata. */
export function isBlockedBrowserNetworkUrl(input: string): boolean {
  const url = URL.parse(input)
  if (!url) return true
  const host = url.hostname.toLowerCase().replace(/\.$/, "")
  return (
    metadataHosts.has(host) ||
    host.startsWith("169.254.") ||
    // The same as IPv6.
    host.startsWith("[::ffff:a9fe:") ||
    /^\[fe[89ab][\da-f]:/.test(host)
  )
}
