/** For an event of the same pointer at the same place, with no button pressed. */
export const pointerInit = (event: PointerEvent): PointerEventInit => ({
  bubbles: true,
  cancelable: true,
  composed: true,
  button: 0,
  buttons: 0,
  clientX: event.clientX,
  clientY: event.clientY,
  screenX: event.screenX,
  screenY: event.screenY,
  ctrlKey: event.ctrlKey,
  shiftKey: event.shiftKey,
  altKey: event.altKey,
  metaKey: event.metaKey,
  pointerId: event.pointerId,
  pointerType: event.pointerType,
  isPrimary: event.isPrimary
})
