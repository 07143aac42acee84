import type { ILinkProvider, Terminal } from "@xterm/xterm"

/** The emulator finds the hyperlinks of programs itself, but offers nothing to ask for them. */
interface EmulatorInside {
  readonly _core: {
    readonly _linkProviderService: { readonly linkProviders: readonly ILinkProvider[] }
  }
}

/** What a program's own link under a cell opens, whatever the text there says. */
export function hyperlinkAt(terminal: Terminal, bufferRow: number, col: number): string | null {
  // oxlint-disable-next-line no-underscore-dangle -- names of the emulator
  const { linkProviders } = (terminal as unknown as EmulatorInside)._core._linkProviderService
  let target: string | null = null
  linkProviders[0]?.provideLinks(bufferRow + 1, (links) => {
    // It counts rows and columns from 1, and a link of it never leaves its row.
    const link = links?.find(({ range: { start, end } }) => start.x <= col + 1 && col + 1 <= end.x)
    target = link?.text ?? null
  })
  return target
}
