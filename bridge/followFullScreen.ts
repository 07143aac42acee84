import { WindowControlChannels } from "#shared/desktop/shell/channels.ts"

/** Tells whether the window fills the screen, as soon as it is known and after each change. */
export function followFullScreen(listener: (isFullScreen: boolean) => void): () => void {
  const tell = (isFullScreen: unknown): void => listener(isFullScreen === true)
  desktopShell.invoke(WindowControlChannels.IS_FULL_SCREEN).then(tell, console.error)
  return desktopShell.on(WindowControlChannels.FULL_SCREEN_CHANGED, ({ data }) => tell(data))
}
