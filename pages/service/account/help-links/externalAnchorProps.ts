/** Opens an address outside of the app, which tells that page nothing of itself. */
export const externalAnchorProps = (href: string) =>
  new URL(href, location.href).origin === location.origin
    ? {}
    : ({ target: "_blank", rel: "noopener noreferrer" } as const)
