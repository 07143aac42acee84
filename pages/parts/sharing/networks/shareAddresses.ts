/**
 * Builds, for each supported network, the address that opens its share page or program with a link
 * filled in. A shared helper holds the base address and a function that names the query fields,
 * because networks call the link and the title differently. Some take the link alone, and some
 * take one text that joins both. The keys of the table define the type of network names that the
 * buttons and their labels use.
 */
interface SharedPage {
  readonly link: string
  readonly title: string
}

/**
 * The base must not have a query of its own, as the question mark is added here. A plus within a
 * title is already written as %2B when the replacement runs, so only spaces are affected: "A + B"
 * ends as "A%20%2B%20B".
 */
const address =
  (base: string, name: (page: SharedPage) => Readonly<Record<string, string>>) =>
  (page: SharedPage): string =>
    // Programs that open such an address do not all read a plus as a space.
    `${base}?${new URLSearchParams(name(page)).toString().replaceAll("+", "%20")}`

/**
 * For networks with a single text field. With an empty title the trim removes the leading space
 * and leaves just the link.
 */
const asText = ({ title, link }: SharedPage): string => `${title} ${link}`.trim()

/** By network, the page or program in which people share a link there. */
export const shareAddresses = {
  bluesky: address("https://bsky.app/intent/compose", (page) => ({ text: asText(page) })),
  email: address("mailto:", ({ title, link }) => ({ subject: title, body: link })),
  facebook: address("https://www.facebook.com/sharer/sharer.php", ({ link }) => ({ u: link })),
  facebookmessenger: address("fb-messenger://share/", ({ link }) => ({ link })),
  gab: address("https://gab.com/compose", ({ link, title }) => ({ url: link, text: title })),
  hatena: address("https://b.hatena.ne.jp/add", ({ link, title }) => ({
    mode: "confirm",
    url: link,
    title
  })),
  instapaper: address("https://www.instapaper.com/hello2", ({ link, title }) => ({
    url: link,
    title
  })),
  line: address("https://social-plugins.line.me/lineit/share", ({ link, title }) => ({
    url: link,
    text: title
  })),
  linkedin: address("https://www.linkedin.com/sharing/share-offsite/", ({ link }) => ({
    url: link
  })),
  livejournal: address("https://www.livejournal.com/update.bml", ({ link, title }) => ({
    subject: title,
    event: link
  })),
  mailru: address("https://connect.mail.ru/share", ({ link, title }) => ({ url: link, title })),
  ok: address("https://connect.ok.ru/offer", ({ link, title }) => ({ url: link, title })),
  pinterest: address("https://www.pinterest.com/pin/create/button/", ({ link, title }) => ({
    url: link,
    description: title
  })),
  pocket: address("https://getpocket.com/save", ({ link, title }) => ({ url: link, title })),
  reddit: address("https://www.reddit.com/submit", ({ link, title }) => ({ url: link, title })),
  telegram: address("https://t.me/share/url", ({ link, title }) => ({ url: link, text: title })),
  threads: address("https://www.threads.net/intent/post", (page) => ({ text: asText(page) })),
  tumblr: address("https://www.tumblr.com/widgets/share/tool", ({ link, title }) => ({
    canonicalUrl: link,
    title
  })),
  twitter: address("https://x.com/intent/post", ({ link, title }) => ({ url: link, text: title })),
  viber: address("viber://forward", (page) => ({ text: asText(page) })),
  vk: address("https://vk.com/share.php", ({ link, title }) => ({ url: link, title })),
  weibo: address("https://service.weibo.com/share/share.php", ({ link, title }) => ({
    url: link,
    title
  })),
  whatsapp: address("https://api.whatsapp.com/send", (page) => ({ text: asText(page) })),
  workplace: address("https://work.facebook.com/sharer.php", ({ link }) => ({ u: link }))
} as const

/**
 * Follows the table, so a network added there must also get an entry in DEFAULT_ARIA_LABELS before
 * the types agree.
 */
export type ShareNetwork = keyof typeof shareAddresses
