/**
 * Returns the URL of a small version of an image, which the file host creates, because the original of a photo has several
 * hundred kilobytes. `size` is the maximum width and height in px. Returns other URLs unchanged, such as those of WeChat's
 * local files, which can start with "http://tmp/".
 */
export function toThumbnail(url = '', size = 300) {
  return /^https?:\/\/(?!tmp\/|usr\/)[^?]+$/.test(url) ? `${url}?imageView2/2/w/${size}/h/${size}` : url
}
