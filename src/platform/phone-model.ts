/** V2118A; of Apple's, which say no more, iPhone; '' in most browsers. */
export function phoneModel(userAgent = navigator.userAgent): string {
  const [, apple, other] = /\((iPhone|iPad);|; ([^;()]+) Build\//.exec(userAgent) ?? []
  return apple ?? other ?? ''
}
