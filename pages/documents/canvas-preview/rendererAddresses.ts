import { getDesktopAPI } from "../../base/desktop-api/index.ts"

interface Use {
  count: number
  /** Counts returns: the higher, the later a frame there has gone. */
  lastReturn: number
}

const uses = new Map<string, Use>()
let returns = 0

/** Where documents can be drawn. An address that the service names wins. */
export function findRendererAddresses(named: string | undefined): readonly string[] {
  const addresses = named ? [named] : (getDesktopAPI()?.canvasRendererUrls ?? [])
  // There, a model's scripts would have the person's rights.
  return addresses.filter((address) => {
    const origin = URL.parse(address)?.origin
    return origin !== undefined && origin !== "null" && origin !== location.origin
  })
}

/**
 * An address for one frame, and its return. After a program that never ended no other starts at its
 * site for some seconds, so that the next frame gets the one that has rested longest.
 */
export function takeRendererAddress(addresses: readonly string[]): {
  readonly url: string
  readonly release: () => void
} {
  const useOf = (url: string): Use => uses.get(url) ?? { count: 0, lastReturn: 0 }
  const [url = ""] = addresses.toSorted((a, b) => {
    const [useA, useB] = [useOf(a), useOf(b)]
    return useA.count - useB.count || useA.lastReturn - useB.lastReturn
  })
  const use = useOf(url)
  use.count += 1
  uses.set(url, use)
  return {
    url,
    release() {
      use.count -= 1
      returns += 1
      use.lastReturn = returns
    }
  }
}
