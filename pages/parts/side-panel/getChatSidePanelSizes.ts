/** Sizes are shares of the room for the conversation and what stands beside it, in percent. */
const PANEL_SIZE_TOTAL = 100
/** In a window of common size a deck or a workbook can be edited there, and the chat beside it read. */
const SIDE_PANEL_DEFAULT_SIZE = 46
/** In pixels: a line of an answer is still read with ease. */
const CHAT_PANEL_MIN_WIDTH = 400
const RESIZABLE_PANEL_MIN_WIDTH = 280

export interface ChatSidePanelSizes {
  readonly chatMinSize: number
  readonly sidePanelDefaultSize: number
  readonly sidePanelMinSize: number
  readonly sidePanelMaxSize: number
}

/** How the room is shared. Where it is narrow the side panel gives way, and the conversation does not. */
export function getChatSidePanelSizes(containerWidth: number): ChatSidePanelSizes {
  if (containerWidth <= 0) {
    return {
      chatMinSize: 0,
      sidePanelDefaultSize: SIDE_PANEL_DEFAULT_SIZE,
      sidePanelMinSize: 0,
      sidePanelMaxSize: PANEL_SIZE_TOTAL
    }
  }
  const chatMinSize = Math.min(
    pixelsToPanelSize(CHAT_PANEL_MIN_WIDTH, containerWidth),
    PANEL_SIZE_TOTAL
  )
  const sidePanelMaxSize = PANEL_SIZE_TOTAL - chatMinSize
  return {
    chatMinSize,
    sidePanelDefaultSize: Math.min(SIDE_PANEL_DEFAULT_SIZE, sidePanelMaxSize),
    sidePanelMinSize: Math.min(
      pixelsToPanelSize(RESIZABLE_PANEL_MIN_WIDTH, containerWidth),
      sidePanelMaxSize
    ),
    sidePanelMaxSize
  }
}

const pixelsToPanelSize = (pixels: number, containerWidth: number): number =>
  (PANEL_SIZE_TOTAL * pixels) / containerWidth
