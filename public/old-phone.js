// Shows a notice in browsers that are too old for the app. They lack `Object.hasOwn`. This file itself runs in all of them.
if (!Object.hasOwn) location.replace('/not-opened.html')
