import { getDesktopAPI } from "../../base/desktop-api/index.ts"

interface Use {
  count: number
  /** When the last frame there has gone. */
  freeSince: number
}

const uses = new Map<string, Use>()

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
  const useOf = (url: string): Use => uses.get(url) ?? { count: 0, freeSince: 0 }
  const [url = ""] = addresses.toSorted((a, b) => {
    const [useA, useB] = [useOf(a), useOf(b)]
    return useA.count - useB.count || useA.freeSince - useB.freeSince
  })
  const use = useOf(url)
  use.count += 1
  uses.set(url, use)
  return {
    url,
    release() {
      use.count -= 1
      use.freeSince = performance.now()
    }
  }
}
