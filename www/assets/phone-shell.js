// A browser has no phone shell. The package of the phone app holds the shell's bridge in place of this file.
