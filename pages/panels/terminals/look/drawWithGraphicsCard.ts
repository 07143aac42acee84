import type { Terminal } from "@xterm/xterm"

let hasCard: boolean | undefined

/** Where the processor plays the graphics card, drawing in its way takes twice as long as plain elements. */
export async function drawWithGraphicsCard(terminal: Terminal): Promise<void> {
  hasCard ??= hasGraphicsCard()
  if (!hasCard) return
  const { WebglAddon } = await import("@xterm/addon-webgl")
  if (!terminal.element?.isConnected) return
  const addon = new WebglAddon()
  // A browser has few places on the card. The emulator goes on with plain elements.
  addon.onContextLoss(() => addon.dispose())
  terminal.loadAddon(addon)
}

function hasGraphicsCard(): boolean {
  const card = document.createElement("canvas").getContext("webgl2")
  if (!card) return false
  const names = card.getExtension("WEBGL_debug_renderer_info")
  const name = String(card.getParameter(names?.UNMASKED_RENDERER_WEBGL ?? card.RENDERER))
  card.getExtension("WEBGL_lose_context")?.loseContext()
  return !/swiftshader|llvmpipe|softpipe|software|basic render/i.test(name)
}
