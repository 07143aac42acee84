/*
 * Opens a TLS connection to one address while checking the certificate against another name and
 * its own authority.
 */
import { connect, type TLSSocket } from "node:tls"
import type { PrivateHost } from "../interface/App.ts"

/** Resolves nothing: the socket tells when it is connected. */
export function connectToPrivateHost({
  name,
  address,
  authority,
  identity
}: PrivateHost): TLSSocket {
  // URL drops 443 as the https default, leaving an empty port.
  const { hostname, port } = new URL(`https://${address}`)
  return connect({
    host: hostname,
    port: Number(port || 443),
    servername: name,
    ca: authority,
    ...(identity !== undefined && { key: identity, cert: identity }),
    ALPNProtocols: ["http/1.1"]
  })
}
