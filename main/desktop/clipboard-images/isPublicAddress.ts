import { BlockList, isIPv6 } from "node:net"

const notPublic = new BlockList()

for (const [network, prefix] of [
  ["0.0.0.0", 8],
  ["10.0.0.0", 8],
  ["100.64.0.0", 10],
  ["127.0.0.0", 8],
  ["169.254.0.0", 16],
  ["172.16.0.0", 12],
  ["192.0.0.0", 24],
  ["192.168.0.0", 16],
  ["198.18.0.0", 15],
  ["224.0.0.0", 3]
] as const) {
  notPublic.addSubnet(network, prefix, "ipv4")
}

for (const [network, prefix] of [
  ["::", 127],
  // These carry addresses of version 4, of any network.
  ["64:ff9b::", 32],
  ["2002::", 16],
  ["fc00::", 7],
  ["fe80::", 10],
  ["ff00::", 8]
] as const) {
  notPublic.addSubnet(network, prefix, "ipv6")
}

/** False for this machine, its network and whatever else the public web does not reach. */
export function isPublicAddress(address: string): boolean {
  return !notPublic.check(address, isIPv6(address) ? "ipv6" : "ipv4")
}
