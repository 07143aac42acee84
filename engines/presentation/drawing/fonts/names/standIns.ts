/**
 * For each family that is there, the fonts of decks that it stands in for. The first ones have the same widths
 * letter for letter; the others are as wide on average, so that lines break where the author saw them break.
 */
export const STAND_INS: Readonly<
  Record<string, { readonly same?: string; readonly like?: string }>
> = {
  Carlito: {
    same: "Calibri",
    like: "Aptos Narrow|Candara|Corbel|Tw Cen MT|Source Sans Pro|Source Sans 3|Titillium Web|Cabin|Catamaran|League Spartan|Roboto Condensed"
  },
  Caladea: { same: "Cambria|Cambria Math" },
  "Liberation Sans": {
    same: "Arial|Helvetica|Arimo|Arial Unicode MS",
    like: "Helvetica Neue|Tahoma|Microsoft Sans Serif|MS Sans Serif|MS Shell Dlg|Gisha|Miriam|Levenim MT|Rod"
  },
  "Liberation Sans Narrow": {
    like: "Arial Narrow|Archivo Narrow|Dosis|Fjalla One|Franklin Gothic Medium Cond|Gill Sans MT Condensed"
  },
  "Liberation Serif": {
    same: "Times New Roman|Times|Tinos",
    like: "Garamond|EB Garamond|Cormorant Garamond|Crimson Text|Perpetua|Baskerville Old Face|Californian FB|Sylfaen|David|FrankRuehl|Narkisim"
  },
  "Liberation Mono": {
    same: "Courier New|Courier|Cousine",
    like: "Lucida Console|Lucida Sans Typewriter|Andale Mono|Monaco"
  },
  Gelasio: {
    same: "Georgia",
    like: "Palatino Linotype|Palatino|Book Antiqua|Century|Century Schoolbook|Bookman Old Style|Constantia|Rockwell|PT Serif|Lora|Bitter|Merriweather|Noto Serif|Roboto Slab|Arvo|Libre Baskerville"
  },
  Archivo: {
    like: "Segoe UI|Segoe UI Variable|Segoe UI Symbol|Franklin Gothic|Franklin Gothic Book|News Gothic MT|Asap|Outfit"
  },
  "Archivo Black": { like: "Arial Black|Franklin Gothic Heavy" },
  "DejaVu Sans": {
    like: "Verdana|Bitstream Vera Sans|Comfortaa|B Nazanin|B Titr|B Mitra|B Lotus|B Zar|B Yekan|B Koodak|IRANSans|Vazir|Vazirmatn|Traditional Arabic|Simplified Arabic|Arabic Typesetting|Sakkal Majalla|Dubai|Tajawal|Cairo|Amiri|Scheherazade"
  },
  "DM Serif Display": { like: "Abril Fatface" },
  Inter: {
    like: "Lucida Grande|Lucida Sans|Lucida Sans Unicode|Be Vietnam Pro|Space Grotesk|Lexend"
  },
  Lato: { like: "Gill Sans MT|Gill Sans|PT Sans|Barlow|Hind" },
  Montserrat: { like: "Century Gothic|Avant Garde|Work Sans" },
  "Open Sans": {
    like: "Noto Sans|Merriweather Sans|Rubik|DM Sans|Plus Jakarta Sans|Mulish|Quicksand|Comic Sans MS"
  },
  Oswald: { like: "Impact|Haettenschweiler|Bebas Neue|Anton" },
  "Playfair Display": { like: "Bodoni MT|Didot" },
  Roboto: {
    like: "Aptos|Aptos Display|Trebuchet MS|Nunito|Nunito Sans|Ubuntu|Fira Sans|IBM Plex Sans|Exo 2|Karla|Oxygen|Heebo|Josefin Sans"
  },
  "Source Code Pro": {
    like: "Consolas|Menlo|Roboto Mono|Fira Code|JetBrains Mono|Cascadia Code|Cascadia Mono"
  },
  // Those of the system, when the host hands one over: no font for these scripts ships with the application.
  "Noto Sans CJK KR": {
    like: "Malgun Gothic|맑은 고딕|Gulim|굴림|Dotum|돋움|Nanum Gothic|나눔고딕|Noto Sans KR|Apple SD Gothic Neo"
  },
  "Noto Serif CJK KR": { like: "Batang|바탕|Gungsuh|궁서|Nanum Myeongjo|나눔명조" },
  "Noto Sans CJK JP": {
    like: "MS PGothic|MS Pゴシック|MS Gothic|MS ゴシック|MS UI Gothic|Meiryo|メイリオ|Meiryo UI|Yu Gothic|Yu Gothic UI|游ゴシック|Hiragino Sans|Noto Sans JP"
  },
  "Noto Serif CJK JP": {
    like: "MS PMincho|MS P明朝|MS Mincho|MS 明朝|Yu Mincho|游明朝|Hiragino Mincho ProN"
  },
  "Noto Sans CJK SC": {
    like: "Microsoft YaHei|Microsoft YaHei UI|微软雅黑|SimHei|黑体|DengXian|等线|PingFang SC|Noto Sans SC"
  },
  "Noto Serif CJK SC": { like: "SimSun|宋体|NSimSun|新宋体|FangSong|仿宋|KaiTi|楷体" },
  "Noto Sans CJK TC": { like: "Microsoft JhengHei|微軟正黑體|PingFang TC|Noto Sans TC" },
  "Noto Serif CJK TC": { like: "PMingLiU|新細明體|MingLiU|細明體|DFKai-SB|標楷體" }
}

/**
 * How large the letters of a stand-in are drawn, where all of them are too wide for the font that a deck names: code
 * would break or shrink.
 */
export const STAND_IN_SCALES: ReadonlyMap<
  string,
  { readonly family: string; readonly scale: number }
> = new Map([["consolas", { family: "Source Code Pro", scale: 0.9163 }]])
