import type { PageTarget } from "./PageTargets.ts"

const openTools = new WeakMap<PageTarget, string>()

/** Opens them in a window of their own, or closes it. */
export async function toggleDevTools(page: PageTarget): Promise<void> {
  const { protocol, targetId } = page
  const tools = openTools.get(page)
  openTools.delete(page)
  // The user may have closed them meanwhile.
  const { success } = tools
    ? await protocol
        .send("Target.closeTarget", { targetId: tools })
        .catch(() => ({ success: false }))
    : { success: false }
  if (success) return
  const opened = await protocol.send("Target.openDevTools", { targetId })
  openTools.set(page, opened.targetId)
}
