#!/usr/bin/python3
"""Saves a screenshot of the virtual screen. The driver's own screenshots never finish without a graphics card."""
import sys

import gi
gi.require_version('Gdk', '3.0')
from gi.repository import Gdk

screen = Gdk.get_default_root_window()
Gdk.pixbuf_get_from_window(screen, 0, 0, screen.get_width(), screen.get_height()).savev(sys.argv[1], 'png', [], [])
