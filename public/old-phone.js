// Runs in any browser, however old. One that lacks this lacks more that the app relies on.
if (!Object.hasOwn) location.replace('/not-opened.html')
