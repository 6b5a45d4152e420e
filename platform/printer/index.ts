export { hasBluetooth, hasPrinter, printOverBluetooth } from './bluetooth'
export { getPrintBuffer } from './commands'
export { browserPrinters, printOverSerial } from './serial'
