/** The colour behind the face on a portrait: that of its upper left corner. Nothing when it has none there, or can't be read. */
export async function colourOf(url: string): Promise<string | undefined> {
  const picture = new Image()
  picture.src = url
  try {
    await picture.decode()
    const canvas = new OffscreenCanvas(1, 1).getContext('2d')!
    canvas.drawImage(picture, 0, 0, picture.naturalWidth / 8, picture.naturalHeight / 8, 0, 0, 1, 1)
    const [red, green, blue, opacity] = canvas.getImageData(0, 0, 1, 1).data
    return opacity === 255 ? `rgb(${red} ${green} ${blue})` : undefined
  } catch {
    return undefined
  }
}
