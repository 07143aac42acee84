/** Where the window's sidebar keeps whether it is open, and how wide. */
export const sidebarCookies = {
  cookieName: "sidebar_open",
  sidebarWidthCookieName: "sidebar_width"
}
