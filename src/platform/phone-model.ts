/** The model of the phone, such as "V2118A". Apple's phones only say "iPhone", and most browsers nothing: ''. */
export function phoneModel(userAgent = navigator.userAgent): string {
  const [, apple, other] = /\((iPhone|iPad);|; ([^;()]+) Build\//.exec(userAgent) ?? []
  return apple ?? other ?? ''
}
