import { networkInterfaces } from "node:os"

/** An address that reaches beyond this machine and its cable, as browsers understand "online". */
export function isOnline(): boolean {
  const addresses = Object.values(networkInterfaces()).flatMap((interfaces) => interfaces ?? [])
  return addresses.some(
    ({ internal, address }) => !internal && !/^(fe80:|169\.254\.)/.test(address)
  )
}
